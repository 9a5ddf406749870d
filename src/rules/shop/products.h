// What is sold for real money, and coins for gold. The game names a product by its buy index; a provider
// names it by that index, by a code of its own or by the amount that was paid. The same gold pack has another
// price and another size with each provider.
#pragma once

#include "rules/shop/rewards.h"

#include <optional>
#include <string>
#include <string_view>

struct Exchange
{
	std::int64_t amount = 0;
	std::int64_t cost = 0;
};
const Exchange* MoneyTable(std::int64_t pack); // 1 to 6: coins, for gold
const Exchange* GoldTable(std::int64_t row);   // 1 to 8: gold, for money

// What "StoreBuy" books.
constexpr int STORE_BUY_MONEY = 2;
constexpr int STORE_BUY_GOLD = 3;

// --- gold packs ---

constexpr int PAY_TYPE_NONE = 0; // carriers and the publishing platform: they sell the catalogue
constexpr int PAY_TYPE_SMS = 1;  // through BluePay
constexpr int PAY_TYPE_GOOGLE_PLAY = 2;
constexpr int PAY_TYPE_MOL = 3;
constexpr int PAY_TYPE_TRUEMONEY = 4;
constexpr int PAY_TYPE_APP_STORE = 5;

constexpr std::int64_t SERVICE1 = 1; // the server's switch for the bonus on a first purchase

// The packs are the buy indexes 1 to 5. This much more names a pack's first purchase: same price, more gold.
constexpr int first_purchase = 100;
constexpr std::int64_t packOf(std::int64_t index)
{
	return index % first_purchase;
}

struct GoldPack
{
	int pay_type = 0;
	std::int64_t index = 0;
	std::int64_t price = 0;  // baht
	std::int64_t amount = 0; // gold

	std::string name() const; // for the provider
};
const GoldPack* providersPack(int pay_type, std::int64_t index);  // the wallets know a sixth one
const GoldPack* PayTypeProduct(int pay_type, std::int64_t index); // those that the game can start
const GoldPack* packForAmount(int pay_type, double baht);

// MOLPay and TrueMoney tell only what was paid: whether it is the first purchase is for the game to know.
// `tmActivity` is TrueMoney's promotion, in percent.
std::int64_t walletGold(const GoldPack& pack, bool is_first, std::int64_t tmActivity);

std::int64_t getBuyTypeWithIndex(std::int64_t row); // the buy index for a row of `GoldTable`

// --- the App Store ---

constexpr const char* AppStoreDiamond6 = "com.vaspo.pelvaruq.diamond6";
constexpr const char* AppStoreDiamond18 = "com.vaspo.pelvaruq.diamond18";
constexpr const char* AppStoreDiamond30 = "com.vaspo.pelvaruq.diamond30";
constexpr const char* AppStoreDiamond68 = "com.vaspo.pelvaruq.diamond68";
constexpr const char* AppStoreDiamond120 = "com.vaspo.pelvaruq.diamond120";
constexpr const char* AppStoreDiamond138 = "com.vaspo.pelvaruq.diamond138";
constexpr const char* AppStoreDiamond258 = "com.vaspo.pelvaruq.diamond258";
constexpr const char* AppStoreDiamond328 = "com.vaspo.pelvaruq.diamond4068";
constexpr const char* AppStoreDiamondfisrt6 = "com.vaspo.pelvaruq.firstdiamond6";
constexpr const char* AppStoreDiamondfisrt30 = "com.vaspo.pelvaruq.firstdiamond30";
constexpr const char* AppStoreDiamondfisrt68 = "com.vaspo.pelvaruq.firstdiamond68";
constexpr const char* AppStoreDiamondfisrt138 = "com.vaspo.pelvaruq.firstdiamond138";
constexpr const char* AppStoreDiamondfisrt258 = "com.vaspo.pelvaruq.firstdiamond258";
constexpr const char* AppStoreDiamondfisrt328 = "com.vaspo.pelvaruq.firstdiamond6560";
constexpr const char* AppStoreGift1 = "com.vaspo.pelvaruq.gift1"; // the newcomers' pack

struct AppStoreProduct
{
	std::int64_t index = 0; // by which the server knows a payment for it
	std::string id = {};
	std::int64_t gold = 0;
	std::int64_t tier = 0;  // the pack whose first purchase it uses up; 0 for none
	std::int64_t price = 0; // baht
};
const AppStoreProduct* appStoreProduct(std::string_view id);
const AppStoreProduct* appStorePack(std::int64_t pack, bool is_first); // 1 to 5, as the store offers them

// --- the catalogue of the carriers and the publishing platform ---

// Its buy indexes besides gold packs and the pieces of `ShangPinMallTable`.
namespace buy_index
{
constexpr int smallest_pack = 1;
constexpr int cheap_moves = 14;
constexpr int small_sale = 18;
constexpr int super_gift_pack = 22;
constexpr int vip2 = 23;
constexpr int gate = 25;
constexpr int energy = 26;
constexpr int weekly_or_vip_pack = 27;
constexpr int super_gift = 28;
constexpr int free_hour = 29;
constexpr int large_sale_or_third_gift = 31;
constexpr int cheapest_moves = 33;
constexpr int second_gift = 34;
constexpr int activity_plays = 36;
constexpr int newbie_pack = 37;
constexpr int vip2_or_gold = 38;
constexpr int extra_gold = 39;
}
constexpr std::int64_t small_sale_package = 140000006;
constexpr std::int64_t large_sale_package = 140000007;
constexpr int row_of_vip2_gold = 8; // in `GoldTable`
constexpr int row_of_extra_gold = 7;

struct CatalogueRow
{
	std::int64_t index = 0;
	int name = 0;        // a text
	std::string id = {}; // the publishing platform's
	std::string price = {};
	std::string unicom = {}; // pay codes: on that channel, and on all others
	std::string paycode = {};
};
const CatalogueRow* SHANGPIN_INFO(std::int64_t index);
const CatalogueRow* catalogueRowWithId(std::string_view id);
const CatalogueRow* catalogueRowWithPaycode(std::string_view code, bool on_unicom);

std::int64_t getMallIdWithBuyIndex(std::int64_t index); // -1 for none

// --- gifts for a first purchase ---

struct FirstChargeTier
{
	std::int64_t baseGold = 0;
	std::int64_t giftGold = 0;
	std::int64_t dailyGold = 0;
	std::int64_t costRMB = 0;
	std::vector<ItemCount> items = {};

	Reward reward() const { return {.gold = baseGold + giftGold, .items = items}; }
};
const FirstChargeTier* FirstChargePackage(std::int64_t tier); // 1 to 3

// --- Currently unused: kept as part of the interface.
std::optional<std::int64_t> getBuyIndexWithMallID(std::int64_t mall_row); // -1: listed, and not sold
