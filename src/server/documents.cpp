#include "server/documents.h"

#include <nlohmann/json.hpp>

#include <optional>

namespace
{
// Nothing to update, and no store that reviews the game.
nlohmann::json versionRecord(const std::string& own_address)
{
	return {{"newest", newest_version},
		{"record",
			{{"versionWarn", 0}, {"newVersion", 0}, {"downloadURL", ""}, {"warn", 0}, {"checking", 0},
				{"tmActivity", true_money_promotion}, {"SwtichControl", 0},
				{"gamelistURL", own_address + "/games"}, {"activityURL", own_address + "/activities"}}}};
}

std::optional<nlohmann::json> document(std::string_view name, const std::string& own_address)
{
	if (name == "/version")
		return versionRecord(own_address);
	if (name == "/games")
		return nlohmann::json{{"AdvertisementGameList", nlohmann::json::array()},
			{"ServerControlAdsList", nlohmann::json::array()}, {"ServerOpenAdsDownloadedGooglePlay", false}};
	if (name == "/activities")
		return nlohmann::json{{"LIMIT_ACTIVITY_IDS", nlohmann::json::array()},
			{"LIMIT_ACTIVITY_MAP", nlohmann::json::object()}};
	return {};
}
}

std::string answerQuestion(std::string_view question, const std::string& host, std::int64_t port)
{
	question.remove_prefix(question_begins.size());
	const std::string_view name = question.substr(0, question.find_first_of(" \r\n"));
	const auto found = document(name, "http://" + host + ":" + std::to_string(port));
	const std::string body = found ? found->dump() : "";
	return std::string("HTTP/1.1 ") + (found ? "200 OK" : "404 Not Found") +
		"\r\nContent-Type: application/json\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
		body;
}
