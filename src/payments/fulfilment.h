// Hands out what was paid for. It is the player's at once; the server hears of it by way of the queue.
#pragma once

#include "payments/orders.h"
#include "rules/shop/products.h"

// Google Play's gold packs and the catalogue. False when this buy index has no goods.
bool getBuyGoolds(std::int64_t index, const Order& order);

// These sell gold only. `details` are the provider's own, as the server is to get them.
void getBluePayGoods(const GoldPack& pack, const Order& order);
void getMolGoods(const GoldPack& pack, const Order& order, Value::List details);
void getTrueMoneyGoods(const GoldPack& pack, const Order& order, Value::List details);
