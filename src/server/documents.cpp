#include "server/documents.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/json.h"
#include "core/outside.h"
#include "rules/updates.h"

#include <algorithm>
#include <optional>

namespace
{
namespace fs = std::filesystem;

constexpr std::uintmax_t longest_document = 1024 * 1024;
constexpr std::string_view version_document = "/version";

// "/trial/files" is trial/files.json. None for a path that could lead out of the folder.
std::optional<fs::path> fileFor(std::string_view name)
{
	if (!name.starts_with('/'))
		return {};
	fs::path file(name.substr(1));
	const auto is_bare = [](const fs::path& step) { return isBareFileName(step.native()); };
	if (file.empty() || !std::all_of(file.begin(), file.end(), is_bare))
		return {};
	return file.has_extension() ? file : file.replace_extension(".json");
}

std::optional<std::string> document(std::string_view name, const fs::path& server_folder)
{
	const std::optional<fs::path> file = fileFor(name);
	if (!file)
		return {};
	for (const fs::path& place : {server_folder / "documents" / *file, assetFile("documents") / *file})
	{
		std::error_code missing;
		if (const std::uintmax_t size = fs::file_size(place, missing); !missing)
			return size <= longest_document ? readFile(place) : std::nullopt;
	}
	return {};
}

// The store must promise the promotion that the server pays, whatever the file says.
std::string withOwnPromotion(const std::string& version)
{
	Value parsed = parseJson(version).value_or(Value());
	if (!parsed["record"].isRecord())
		return version;
	parsed.asRecord()["record"].asRecord()["tmActivity"] = true_money_promotion;
	return writeJson(parsed);
}
}

std::string answerQuestion(std::string_view question, const fs::path& server_folder)
{
	question.remove_prefix(question_begins.size());
	const std::string_view name = question.substr(0, question.find_first_of(" \r\n"));
	const std::optional<std::string> found = document(name, server_folder);
	const std::string body =
		found && name == version_document ? withOwnPromotion(*found) : found.value_or("");
	return std::string("HTTP/1.1 ") + (found ? "200 OK" : "404 Not Found") +
		"\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

std::int64_t newestVersion(const fs::path& server_folder)
{
	const std::optional<Value> version = parseJson(document(version_document, server_folder).value_or(""));
	return std::clamp(version.value_or(Value())["newest"].whole(), first_version, last_version);
}

Value eventDocument(std::int64_t event, const fs::path& server_folder)
{
	const Value events = parseJson(document("/activities", server_folder).value_or("")).value_or(Value());
	return events["LIMIT_ACTIVITY_MAP"][std::to_string(event)];
}
