#include "payments/orders.h"

#include "core/chance.h"
#include "core/clock.h"
#include "core/json.h"
#include "engine/settings.h"
#include "player/link/device_ids.h"
#include "rules/shop/purchases.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <vector>

namespace
{
constexpr int last_order_number = 99'999'999;

std::string settingFor(const Answered& product)
{
	return "order" + std::to_string(product.pay_type) + "_" + std::to_string(product.index);
}

std::string newOrderId()
{
	std::array<char, 16> number = {};
	std::snprintf(number.data(), number.size(), "%08d", randomUpTo(last_order_number));
	return GetDeviceID2WithFile() + "-" + std::to_string(wallSeconds()) + "-" + number.data();
}

// The open orders of a product, oldest first. An older game has stored one, and not in a list.
std::vector<Order> ordersOf(const Answered& product)
{
	const Value kept = parseJson(settingText(settingFor(product))).value_or(Value());
	std::vector<Order> orders;
	for (const Value& line : kept[0].text().empty() ? kept.list() : Value::List{kept})
		orders.push_back({line[0].text(), line[1].text(), line[2].whole(), paymentIdIn(line[3])});
	return orders;
}

void keepOrders(const Answered& product, const std::vector<Order>& orders)
{
	Value::List lines;
	for (const Order& order : orders)
		lines.emplace_back(
			Value::List{order.OurOrderId, order.cpInfo, order.currPayment, std::to_string(order.payment)});
	if (lines.empty())
		dropSetting(settingFor(product));
	else
		setSetting(settingFor(product), writeJson(lines));
	saveSettings();
}
}

Order openOrder(const Answered& payment, const std::string& cpInfo, std::int64_t price)
{
	std::vector<Order> orders = ordersOf(payment);
	orders.push_back({newOrderId(), cpInfo, price, payment.payment});
	keepOrders(payment, orders);
	return orders.back();
}

Order orderFor(const Answered& answered)
{
	const std::vector<Order> orders = ordersOf(answered);
	if (answered.payment == 0 && !orders.empty())
		return orders.back();
	auto found = std::ranges::find(orders, answered.payment, &Order::payment);
	if (found == orders.end())
		found = std::ranges::find(orders, 0, &Order::payment);
	return found == orders.end() ? Order() : *found;
}

void closeOrder(const Answered& answered, const std::string& order_id)
{
	std::vector<Order> orders = ordersOf(answered);
	std::erase_if(orders, [&order_id](const Order& order) { return order.OurOrderId == order_id; });
	keepOrders(answered, orders);
}
