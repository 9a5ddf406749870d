// An order remembers what a payment is for, from its start until its provider answers, also through a
// restart. It belongs to that one payment: no answer is ever taken for another purchase, not even for a
// second try at the same product.
#pragma once

#include <cstdint>
#include <string>

struct Order
{
	std::string OurOrderId = {};
	std::string cpInfo = {};      // what it is for, where the buy index does not say it all
	std::int64_t currPayment = 0; // the price
	std::int64_t payment = 0;     // the provider's name for it; 0 in what an older game has stored
};

// What a provider's answer is about.
struct Answered
{
	int pay_type = 0;
	std::int64_t index = 0;
	std::int64_t payment = 0; // 0 when it names none: then the latest order of this product is meant
};

Order openOrder(const Answered& payment, const std::string& cpInfo, std::int64_t price);
Order orderFor(const Answered& answered); // an empty one when there is none
void closeOrder(const Answered& answered, const std::string& order_id);
