// A player who pays gets the goods, once, and the server agrees. Without a payment there are no goods.
#include "server/both_sides.h"

#include "core/files.h"
#include "core/json.h"
#include "payments/orders.h"
#include "payments/providers.h"
#include "phone/cash_desk.h"
#include "player/goods/basic_slots.h"
#include "rules/cooldown_ids.h"
#include "rules/shop/gifts.h"
#include "rules/shop/mall.h"
#include "rules/shop/products.h"
#include "rules/shop/purchases.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/payments.h"

namespace
{
constexpr std::int64_t newbie_gold = 30;

void buyWithGoogle(std::int64_t index, const char* wish = "")
{
	buyTheDiamond(index, wish, PAY_TYPE_GOOGLE_PLAY);
}
}

struct PaymentsTest : BothSidesTest
{
	PaymentsTest()
	{
		TARGET_PLATFORM_ID = PLATFORM_ANDROID;
		answerPayments(DeskAnswer::pay);
		newPlayer();
	}
	~PaymentsTest() override { answerPayments(DeskAnswer::ask); }

	void newPlayer(const char* channel = "PlayStore")
	{
		newPhone();
		openPhone({.folder = folder, .channel = channel, .answer = callEntryPoint});
		kill();
		pass(2);
	}
	void kill()
	{
		openSettings(folder / "settings.json");
		startGame();
		loadPayments();
	}
	void expectGold(std::int64_t gold)
	{
		pass(6);
		EXPECT_EQ(basic().Gold, gold);
		expectBothSidesAgree();
	}
	bool hasNewbiePack() { return player().mPackageMgr.isGiftBought(GIFT_NEWBIE); }
};

TEST_F(PaymentsTest, EachProviderHasItsOwnGoldAndABonusOnce)
{
	const struct
	{
		int pay_type;
		std::int64_t pack, first, later;
	} cases[] = {{PAY_TYPE_GOOGLE_PLAY, 2, 400, 218}, {PAY_TYPE_SMS, 3, 360, 195},
		{PAY_TYPE_MOL, 3, 600, 345}, {PAY_TYPE_TRUEMONEY, 2, 360, 200}, {PAY_TYPE_APP_STORE, 2, 600, 340}};
	for (const auto& c : cases)
	{
		SCOPED_TRACE(c.pay_type);
		newPlayer();
		for (const std::int64_t gold : {c.first, c.first + c.later})
		{
			const bool is_first = GetBasicInfo().isFirstPurchase(c.pack);
			if (c.pay_type == PAY_TYPE_APP_STORE)
				buyIAPStart(appStorePack(c.pack, is_first)->id);
			else
				buyTheDiamond(c.pack + (is_first ? first_purchase : 0), "", c.pay_type);
			expectGold(gold);
		}
		EXPECT_TRUE(kept().cooldowns.contains(COOL_EVENT_NOADS));
		EXPECT_EQ(kept().basic.PayCount, c.pay_type == PAY_TYPE_GOOGLE_PLAY ? 210 : 0);
		EXPECT_EQ(settingText("TrueMoneytransactionid"), "");
	}
}

// The game is killed twice in a row: at once after "pay", some frames later, or when all is long done.
TEST_F(PaymentsTest, AKillAtAnyMomentLosesNothingAndDoublesNothing)
{
	for (const int frames : {0, 1, 2, 3, 4, 5, 6, 7, 8, 10, 20, 35, 70})
	{
		SCOPED_TRACE(frames);
		newPlayer();
		buyWithGoogle(1, for_newbie_pack);
		buyTheDiamond(102, "", PAY_TYPE_TRUEMONEY);
		for (int frame = 0; frame < frames; ++frame)
			playFrame(frame_seconds);
		kill();
		pass(2 + frames * frame_seconds);
		kill();
		expectGold(newbie_gold + 360);
		EXPECT_TRUE(hasNewbiePack());
		EXPECT_EQ(basic().PayCount, 35);
	}
}

// The claims of the device that has paid don't reach the server. The gold is there on the next device, and is
// not doubled when the first one comes back with its claims.
TEST_F(PaymentsTest, GoldThatWasPaidInATunnelIsThereOnTheOtherDevice)
{
	const auto play = [this](const char* device)
	{
		setNetworkConditions({});
		takeDevice(device, {.channel = "PlayStore", .answer = callEntryPoint});
		signIn();
		loadPayments();
		pass(10);
	};
	signed_in = true;
	play("phone");
	buyWithGoogle(1, for_newbie_pack);
	buyTheDiamond(102, "", PAY_TYPE_TRUEMONEY);
	pass(0.1); // the server has heard of both, and the queue is not sent yet
	ASSERT_EQ(basic().Gold, newbie_gold + 360);
	setNetworkConditions({.delay = 10'000});
	pass(2);
	for (const char* device : {"tablet", "phone", "tablet"})
	{
		SCOPED_TRACE(device);
		play(device);
		expectGold(newbie_gold + 360);
		EXPECT_TRUE(hasNewbiePack());
		EXPECT_EQ(parseJson(readFile(folder / device / "trial_payments.json").value()), Value(Value::List()));
	}
}

TEST_F(PaymentsTest, APaymentThatIsToldAgainBringsNothing)
{
	buyWithGoogle(3);
	const std::string book = readFile(folder / "trial_payments.json").value();
	expectGold(390);
	replaceFile(folder / "trial_payments.json", book); // as if it had never been struck off
	const std::int64_t operations = basic().PacketId;
	kill();
	expectGold(390);
	EXPECT_EQ(basic().PacketId, operations) << "not even until the server takes it back";
	EXPECT_EQ(parseJson(readFile(folder / "trial_payments.json").value()), Value(Value::List()));
}

TEST_F(PaymentsTest, OnlyTheLastHundredAreRemembered)
{
	const auto remembered = [](const Records<CooldownRecord>& records)
	{
		return std::ranges::count_if(
			records, [](const auto& record) { return record.first >= paymentRecord(first_payment_id); });
	};
	startWith(
		[](PlayerData& player)
		{
			for (int payment = 0; payment < 2000; ++payment)
			{
				const std::int64_t id = paymentRecord(first_payment_id + payment);
				player.cooldowns[id] = newCooldown(id, COOLDOWN_INFI, 0, 0, wallSeconds() - payment);
				player.cooldowns[id].Flag1 = 1;
			}
		});
	loadPayments();
	buyWithGoogle(3);
	expectGold(390);
	EXPECT_EQ(remembered(kept().cooldowns), 101);
	EXPECT_EQ(remembered(player().mCooldownMgr.units), 101);
	EXPECT_TRUE(kept().cooldowns.contains(paymentRecord(first_payment_id))) << "the newest of them";
}

TEST_F(PaymentsTest, APaymentOfNobodyIsDroppedAtTheStart)
{
	replaceFile(folder / "trial_payments.json", R"([{"id": "100000000001", "paid": true}])");
	dropPlayerData();
	loadPayments(); // nobody is there yet whom it could be given to
	kill();
	expectGold(0);
}

TEST_F(PaymentsTest, SilenceShutsGooglePlayForTwentySeconds)
{
	answerPayments(DeskAnswer::never);
	buyWithGoogle(2);
	answerPayments(DeskAnswer::pay);
	pass(19);
	buyWithGoogle(2);
	expectGold(0);
	buyWithGoogle(2);
	expectGold(218);
}

TEST_F(PaymentsTest, ALateAnswerBringsWhatWasPaidForWhateverCameBetween)
{
	answerPayments(DeskAnswer::pay, 60);
	buyWithGoogle(1, for_newbie_pack);
	pass(21);
	answerPayments(DeskAnswer::fail);
	buyTheDiamond(1, "", PAY_TYPE_MOL);
	answerPayments(DeskAnswer::pay);
	buyWithGoogle(2);
	expectGold(218);
	reachable(false);
	pass(60);
	reachable(true);
	pass(10);
	expectGold(218 + newbie_gold);
	EXPECT_TRUE(hasNewbiePack());
}

TEST_F(PaymentsTest, TheNewbiePackPaidTwiceBringsGold)
{
	const std::function<void()> ways[] = {
		[] { buyWithGoogle(1, for_newbie_pack); }, [] { buyIAPStart(AppStoreGift1); }};
	for (const auto& buy : ways)
	{
		newPlayer();
		buy();
		expectGold(newbie_gold);
		buy();
		expectGold(newbie_gold + 62);
	}
}

TEST_F(PaymentsTest, WhatFailsCostsNothingAndBlocksNothing)
{
	const auto endingIn = [](DeskAnswer answer)
	{
		answerPayments(answer);
		buyWithGoogle(1, for_newbie_pack);
	};
	const std::function<void()> failures[] = {
		[&] { endingIn(DeskAnswer::cancel); }, [&] { endingIn(DeskAnswer::fail); },
		[&]
		{
			endingIn(DeskAnswer::ask); // and killed with the sheet open
			kill();
		},
		[&]
		{
			reachable(false);
			pass(0.1);
			endingIn(DeskAnswer::pay);
			reachable(true);
		},
		[] { buyWithGoogle(6); }, [] { buyTheDiamond(3, "", PAY_TYPE_NONE); },
		[] { cBuyTheDiamond("23", "20", "VIP2", PAY_TYPE_NONE, 0); }, // would take gold as well
	};
	std::int64_t gold = 0;
	for (const auto& failure : failures)
	{
		SCOPED_TRACE(&failure - failures);
		answerPayments(DeskAnswer::pay);
		failure();
		expectGold(gold);
		EXPECT_EQ(orderFor({PAY_TYPE_GOOGLE_PLAY, 1}).cpInfo, "");
		answerPayments(DeskAnswer::pay);
		buyWithGoogle(1);
		expectGold(gold += 62);
	}
}

TEST_F(PaymentsTest, AnswersThatMakeNoSenseBringNothing)
{
	const std::pair<const char*, Value::List> answers[] = {
		{"BuyTheDiamondCallback", {}},
		{"BuyTheDiamondCallback", {7, 0, ""}},
		{"bluePaySmsCallback", {6, 0, ""}},
		{"bluePaySmsCallback", {"1e99", 0, ""}},
		{"molCallback", {0, "", "", "9900", "", 1}},
		{"molCallback", {0, "", "", "5000", "", "nan"}},
		{"TrueMoneyCallback", {0, "", "90 baht", "", "", 2}},
		{"TrueMoneyCallback", {0}},
		{"Unicom3NetBuyTheDiamondCallback", {1, "0"}},
		{"Unicom3NetBuyTheDiamondCallback", {1, "30000999"}},
		{"Single3NetBuyTheDiamondCallback", {0, ""}},
		{"Single3NetBuyTheDiamondCallback", {0, "{"}},
		{"handleWxAliPayCallbackInfo", {}},
	};
	const std::int64_t operations = basic().PacketId;
	for (const auto& [entry_point, told] : answers)
	{
		callEntryPoint(entry_point, told);
		pass(0.1);
		EXPECT_EQ(basic().PacketId, operations) << entry_point << writeJson(told);
	}
}

TEST_F(PaymentsTest, WhatNobodyHasPaidForIsTakenBack)
{
	buyTheDiamond(1, "", PAY_TYPE_SMS); // the payment is used up by the gold that it brings
	expectGold(50);
	callEntryPoint("bluePaySmsCallback", {1, 0, ""});
	callEntryPoint("BuyTheDiamondCallback", {5, 0, "123456789012"});
	callEntryPoint("molCallback", {0, "", "", "5000", "", 1});
	callEntryPoint("TrueMoneyCallback", {0, "", "50", "", "", 1});
	callEntryPoint("AppStoreCallback", {0, "123456789013", AppStoreDiamond6});
	player().mPackageMgr.buygift(GIFT_NEWBIE);
	player().mPackageMgr.buyClientPay_mode(3, 1);
	player().mPackageMgr.buySupergift(110000003, 1);
	GetBasicInfo().SendGetFirstChargeGift(2);
	GetBasicInfo().BuyStaminaInfinite(wallSeconds());
	expectGold(50);
	EXPECT_TRUE(kept().items.empty());
	EXPECT_FALSE(GetBasicInfo().IsInInfiniteStamina(wallSeconds()).running);
	EXPECT_TRUE(GetBasicInfo().isFirstPurchase(5));
}

TEST_F(PaymentsTest, APaidSuperGiftAndAPaidSaleArriveOnBothSides)
{
	constexpr std::int64_t saucer = 110000003;
	const std::int64_t sale =
		composedCooldown(COOL_EVENT_ITEM_TIME_SALE, getIDWithDataId(small_sale_package));
	newPlayer("");
	ownServer()->changeLastPlayer([sale](PlayerData& data)
		{ data.cooldowns[sale] = newCooldown(sale, COOLDOWN_DAY, 1, 0, wallSeconds()); });
	pass(1);
	cTovinZhifu(1, "", 1, buy_index::small_sale);
	expectGold(0);
	std::map<std::int64_t, std::int64_t> due;
	for (const ItemCount& piece : PackageConfig(small_sale_package))
		due[piece.id] += piece.count;
	EXPECT_FALSE(isRunning(kept().cooldowns, sale, wallSeconds()));

	openOrder({PAY_TYPE_NONE, buy_index::super_gift}, std::to_string(saucer), 1);
	cTovinZhifu(1, "", 1, buy_index::super_gift);
	expectGold(0);
	for (const ItemCount& piece : GameSuperPackage(saucer))
		due[piece.id] += piece.count;
	EXPECT_TRUE(due.contains(saucer));
	for (const auto& [item, count] : due)
		EXPECT_EQ(kept().items[item].Count, count) << item;
}

TEST_F(PaymentsTest, TheCatalogueIsSoldOnAllThreeRoutes)
{
	constexpr std::int64_t more_moves = 110000007;
	for (const std::string route : {"", "Unicom3Net", "Alipay"})
	{
		SCOPED_TRACE(route);
		newPlayer(route == "Alipay" ? "" : route.c_str());
		for (const int index : {2, 14, 29, 34, 37, 39})
		{
			if (route == "Alipay")
				cTovinZhifu(1, "", 1, index);
			else
				cBuyTheDiamond(std::to_string(index), "1", "", PAY_TYPE_NONE, 0);
			pass(1);
		}
		expectGold(218 + FirstChargePackage(2)->reward().gold + newbie_gold + 212);
		EXPECT_EQ(kept().items[more_moves].Count, 1 + 2 + 1);
		EXPECT_TRUE(kept().cooldowns.contains(6303));
		EXPECT_EQ(kept().basic.StaminaBuy, 1);
	}
}
