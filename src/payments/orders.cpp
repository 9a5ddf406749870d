#include "payments/orders.h"

#include "core/chance.h"
#include "core/clock.h"
#include "core/json.h"
#include "engine/settings.h"
#include "player/device_ids.h"

#include <array>
#include <cstdio>

namespace
{
constexpr int last_order_number = 99'999'999;

std::string settingFor(int pay_type, std::int64_t index)
{
	return "order" + std::to_string(pay_type) + "_" + std::to_string(index);
}

std::string newOrderId()
{
	std::array<char, 16> number = {};
	std::snprintf(number.data(), number.size(), "%08d", randomUpTo(last_order_number));
	return GetDeviceID2WithFile() + "-" + std::to_string(wallSeconds()) + "-" + number.data();
}
}

Order openOrder(int pay_type, std::int64_t index, const std::string& cpInfo, std::int64_t price)
{
	const Order order = {newOrderId(), cpInfo, price};
	setSetting(settingFor(pay_type, index), writeJson(Value::List{order.OurOrderId, cpInfo, price}));
	saveSettings();
	return order;
}

Order orderFor(int pay_type, std::int64_t index)
{
	const Value kept = parseJson(settingText(settingFor(pay_type, index))).value_or(Value());
	return {kept[0].text(), kept[1].text(), kept[2].whole()};
}

void closeOrder(int pay_type, std::int64_t index)
{
	dropSetting(settingFor(pay_type, index));
	saveSettings();
}
