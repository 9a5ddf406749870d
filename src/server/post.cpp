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
	std::int64_t money = 0;
	std::int64_t gold = 0;
	std::int64_t item = 0;
};
// "Welcome! A little something from the garden"
constexpr Letter welcome = {"welcome", "ยินดีต้อนรับ! ของขวัญเล็ก ๆ จากสวน", 1000, 0, STAMINA_ITEM_5};

struct Holiday
{
	int month;
	int day;
	int days; // on which the letter waits for whoever comes by
	Letter letter;
};
constexpr Holiday holidays[] = {
	{1, 1, 3, {"new_year", "สวัสดีปีใหม่ ขอให้ได้สามดาวทั้งปี", 2000, 10}},   // "Happy New Year, three stars all year"
	{4, 13, 3, {"songkran", "สุขสันต์วันสงกรานต์ เย็นฉ่ำทั้งสวน", 2000, 10}}, // "Happy Songkran, the garden is cool"
	{3, 13, 1,
		{"elephants", "วันช้างไทย ช้างน้อยฝากของมาให้", 1000, 0, STAMINA_ITEM_5}}, // "Elephant Day, with a gift"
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
	deliver(player,
		{.sender_name = garden,
			.money = letter.money,
			.gold = letter.gold,
			.itemId = letter.item,
			.item_count = letter.item != 0 ? 1 : 0,
			.title = letter.title,
			.type = MAIL_TYPE_SYS});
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
