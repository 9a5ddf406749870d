#include "rules/shop/products.h"

#include "rules/table_file.h"

#include <algorithm>
#include <array>

namespace
{
constexpr std::int64_t packs_in_store = 5;

constexpr std::array<std::array<const char*, 2>, packs_in_store> app_store_packs = {
	{{AppStoreDiamond6, AppStoreDiamondfisrt6}, {AppStoreDiamond30, AppStoreDiamondfisrt30},
		{AppStoreDiamond68, AppStoreDiamondfisrt68}, {AppStoreDiamond138, AppStoreDiamondfisrt138},
		{AppStoreDiamond328, AppStoreDiamondfisrt328}}};

Exchange exchangeIn(const TableRow& row)
{
	return {row.value("amount", 0), row.value("cost", 0)};
}

const std::vector<GoldPack>& goldPacks()
{
	static const auto packs = makeList<GoldPack>("gold_packs",
		[](const TableRow& row)
		{
			return GoldPack{
				row.value("payType", 0), row.value("index", 0), row.value("price", 0), row.value("gold", 0)};
		});
	return packs;
}

const std::vector<CatalogueRow>& catalogue()
{
	static const auto rows = makeList<CatalogueRow>("catalogue",
		[](const TableRow& row)
		{
			return CatalogueRow{row.value("index", 0), row.value("name", 0), row.value("id", ""),
				row.value("price", ""), row.value("unicom", ""), row.value("paycode", "")};
		});
	return rows;
}

struct MallPiece
{
	std::int64_t MallID = 0;
	std::int64_t ShangPinIndex = 0;
};

const std::vector<MallPiece>& ShangPinMallTable()
{
	static const auto pieces = makeList<MallPiece>("catalogue_mall", [](const TableRow& row)
		{ return MallPiece{row.value("MallID", 0), row.value("ShangPinIndex", -1)}; });
	return pieces;
}
}

const Exchange* MoneyTable(std::int64_t pack)
{
	static const auto packs = makeTable<Exchange>("coin_packs", "id", exchangeIn);
	return rowOf(packs, pack);
}

const Exchange* GoldTable(std::int64_t row)
{
	static const auto ladder = makeTable<Exchange>("gold_ladder", "id", exchangeIn);
	return rowOf(ladder, row);
}

std::string GoldPack::name() const
{
	return "DProduct" + std::to_string(packOf(index) + (index > first_purchase ? packs_in_store : 0));
}

const GoldPack* providersPack(int pay_type, std::int64_t index)
{
	return firstRow(
		goldPacks(), [=](const GoldPack& pack) { return pack.pay_type == pay_type && pack.index == index; });
}

const GoldPack* PayTypeProduct(int pay_type, std::int64_t index)
{
	return packOf(index) <= packs_in_store ? providersPack(pay_type, index) : nullptr;
}

const GoldPack* packForAmount(int pay_type, double baht)
{
	return firstRow(goldPacks(), [=](const GoldPack& pack)
		{ return pack.pay_type == pay_type && static_cast<double>(pack.price) == baht; });
}

std::int64_t walletGold(const GoldPack& pack, bool is_first, std::int64_t tmActivity)
{
	constexpr std::int64_t percent_of_half = 200;
	const GoldPack* first = providersPack(pack.pay_type, packOf(pack.index) + first_purchase);
	if (!first)
		return pack.amount;
	if (is_first)
		return first->amount;
	return pack.amount +
		(pack.pay_type == PAY_TYPE_TRUEMONEY ? first->amount * tmActivity / percent_of_half : 0);
}

std::int64_t getBuyTypeWithIndex(std::int64_t row)
{
	constexpr std::int64_t rows = 6; // the ladder begins with the largest
	return rows + 1 - std::clamp<std::int64_t>(row, 1, rows);
}

const AppStoreProduct* appStoreProduct(std::string_view id)
{
	static const auto products = makeList<AppStoreProduct>("app_store",
		[](const TableRow& row)
		{
			return AppStoreProduct{row.value("index", 0), row.value("product", ""), row.value("gold", 0),
				row.value("tier", 0), row.value("price", 0)};
		});
	return firstRow(products, [id](const AppStoreProduct& product) { return product.id == id; });
}

const AppStoreProduct* appStorePack(std::int64_t pack, bool is_first)
{
	if (pack < 1 || pack > packs_in_store)
		return nullptr;
	return appStoreProduct(app_store_packs[static_cast<std::size_t>(pack - 1)][is_first]);
}

const CatalogueRow* SHANGPIN_INFO(std::int64_t index)
{
	return firstRow(catalogue(), [index](const CatalogueRow& row) { return row.index == index; });
}

const CatalogueRow* catalogueRowWithId(std::string_view id)
{
	return firstRow(catalogue(), [id](const CatalogueRow& row) { return row.id == id; });
}

const CatalogueRow* catalogueRowWithPaycode(std::string_view code, bool on_unicom)
{
	return firstRow(
		catalogue(), [=](const CatalogueRow& row) { return (on_unicom ? row.unicom : row.paycode) == code; });
}

std::optional<std::int64_t> getBuyIndexWithMallID(std::int64_t mall_row)
{
	const MallPiece* piece =
		firstRow(ShangPinMallTable(), [mall_row](const MallPiece& each) { return each.MallID == mall_row; });
	return piece ? std::optional(piece->ShangPinIndex) : std::nullopt;
}

std::int64_t getMallIdWithBuyIndex(std::int64_t index)
{
	const MallPiece* piece =
		firstRow(ShangPinMallTable(), [index](const MallPiece& each) { return each.ShangPinIndex == index; });
	return piece ? piece->MallID : -1;
}

const FirstChargeTier* FirstChargePackage(std::int64_t tier)
{
	static const auto tiers = makeTable<FirstChargeTier>("first_charge", "tier",
		[](const TableRow& row)
		{
			return FirstChargeTier{row.value("baseGold", 0), row.value("giftGold", 0),
				row.value("dailyGold", 0), row.value("costRMB", 0), row.items()};
		});
	return rowOf(tiers, tier);
}
