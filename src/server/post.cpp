#include "server/post.h"

#include "core/clock.h"
#include "rules/calendar.h"
#include "rules/define.h"
#include "rules/shop/items.h"

namespace
{
constexpr std::int64_t first_mail = 1001;
constexpr const char* garden = "สวนธารบัว"; // the Lotus River garden

struct Letter
{
	const char* name; // under which the server notes that it was sent
	const char* title;
	Reward gift;
};
// "Welcome! A little something from the garden"
const Letter welcome = {
	"welcome", "ยินดีต้อนรับ! ของขวัญเล็กๆ จากสวน", {.money = 1000, .items = {{STAMINA_ITEM_5, 1}}}};

struct Holiday
{
	int month;
	int day;
	int days; // on which the letter waits for whoever comes by
	Letter letter;
};
const Holiday holidays[] = {
	{1, 1, 3, {"new_year", "สวัสดีปีใหม่ ขอให้ได้สามดาวทั้งปี", {2000, 10}}}, // "Happy New Year, three stars all year"
	{4, 13, 3, {"songkran", "สุขสันต์วันสงกรานต์ เย็นฉ่ำทั้งสวน", {2000, 10}}}, // "Happy Songkran, the garden is cool"
	{3, 13, 1,
		{"elephants", "วันช้างไทย ช้างน้อยฝากของมาให้",
			{.money = 1000, .items = {{STAMINA_ITEM_5, 1}}}}}, // "Elephant Day, with a gift"
};

bool isFrom(const MailRecord& mail, int type, std::int64_t sender)
{
	return mail.type == type && mail.sender == sender;
}

void sendOnce(PlayerData& player, const Letter& letter, std::int64_t occasion)
{
	Value& sent = player.notes["letters"].asRecord()[letter.name];
	if (sent.whole() >= occasion)
		return;
	sent = occasion;
	deliver(player, letterWith(letter.gift, letter.title));
}
}

void deliver(PlayerData& to, MailRecord mail)
{
	Value& next = to.notes["next_mail"];
	mail.UID = next.whole(first_mail);
	mail.send_time = wallSeconds();
	next = mail.UID + 1;
	to.mails.insert_or_assign(mail.UID, mail);
}

MailRecord letterWith(const Reward& gift, const char* title)
{
	const ItemCount item = gift.items.empty() ? ItemCount{} : gift.items.front();
	return {.sender_name = garden,
		.money = gift.money,
		.gold = gift.gold,
		.itemId = item.id,
		.item_count = item.count,
		.title = title,
		.type = MAIL_TYPE_SYS};
}

MailRecord mailFrom(const Person& sender, int type)
{
	return {.sender = sender.id, .sender_name = sender.name, .gold = sender.face, .type = type};
}

std::int64_t countMails(const PlayerData& player, int type)
{
	return std::ranges::count_if(player.mails, [type](const auto& held) { return held.second.type == type; });
}

bool holdsMail(const PlayerData& player, int type, std::int64_t sender)
{
	return std::ranges::any_of(
		player.mails, [=](const auto& held) { return isFrom(held.second, type, sender); });
}

void dropMails(PlayerData& player, int type, std::int64_t sender)
{
	std::erase_if(player.mails, [=](const auto& held) { return isFrom(held.second, type, sender); });
}

// Nothing comes before the first level is won: a newcomer has enough to look at.
void deliverLetters(PlayerData& player, std::int64_t time)
{
	if (player.basic.MaxMap == MIN_MAPID)
		return;
	sendOnce(player, welcome, 1);
	const int year = yearOf(time);
	for (const Holiday& holiday : holidays)
		if (time >= localTime(year, holiday.month, holiday.day) &&
			time < localTime(year, holiday.month, holiday.day + holiday.days))
			sendOnce(player, holiday.letter, year);
}
