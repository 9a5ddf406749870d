// No money changes hands on a desktop: it plays a provider who approves every payment after a moment. What
// was approved and not told yet is kept in a file, since the game may end in between.
#include "core/clock.h"
#include "core/files.h"
#include "core/log.h"
#include "core/steps.h"
#include "phone/phone.h"

#include <nlohmann/json.hpp>

namespace
{
constexpr double approval_seconds = 2;

std::filesystem::path approvedFile()
{
	return phoneFolder() / "approved_payments.json";
}

// By transaction: product and price.
nlohmann::json approvedPayments()
{
	auto payments = nlohmann::json::parse(readFile(approvedFile()).value_or("{}"), nullptr, false);
	return payments.is_object() ? payments : nlohmann::json::object();
}

void tellApproval(const std::string& transaction, const std::string& time)
{
	nlohmann::json payments = approvedPayments();
	const auto payment = payments.find(transaction);
	if (payment == payments.end() || !payment->is_array() || payment->size() != 2)
		return dlog("there is nothing new about payment", transaction);
	const auto product = payment->at(0).get<std::int64_t>();
	const auto price = payment->at(1).get<std::int64_t>();
	payments.erase(payment);
	// Whoever cannot note that it was told would tell it again.
	if (!replaceFile(approvedFile(), payments.dump()))
		return force_print("the payment waits: its file cannot be written");
	answerGame("TrueMoneyCallback", {0, transaction, price, time, "", product, ""});
}
}

void payWithTrueMoney(int product, int price)
{
	const std::string transaction = newId();
	const std::string time = std::to_string(wallSeconds());
	nlohmann::json payments = approvedPayments();
	payments[transaction] = {product, price};
	if (!replaceFile(approvedFile(), payments.dump()))
	{
		after(0, appLifetime(), [] { answerGame("TrueMoneyCallback", {1}); });
		return;
	}
	after(0, appLifetime(), [=] { answerGame("saveTrueMoneyArgs", {transaction, time}); });
	after(approval_seconds, appLifetime(), [=] { tellApproval(transaction, time); });
}

void cRequestTMResult(const std::string& transaction, const std::string& time)
{
	after(0, appLifetime(), [=] { tellApproval(transaction, time); });
}
