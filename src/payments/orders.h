// An order remembers what a payment is for, from its start until its provider answers, also through a
// restart. Each provider has its own, and one that is slow to answer keeps one for each product: no answer is
// ever taken for another purchase.
#pragma once

#include <cstdint>
#include <string>

struct Order
{
	std::string OurOrderId = {};
	std::string cpInfo = {};      // what it is for, where the buy index does not say it all
	std::int64_t currPayment = 0; // the price
};

Order openOrder(int pay_type, std::int64_t index, const std::string& cpInfo, std::int64_t price);
Order orderFor(int pay_type, std::int64_t index); // an empty one when there is none
void closeOrder(int pay_type, std::int64_t index);
