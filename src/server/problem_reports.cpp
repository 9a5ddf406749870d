#include "server/problem_reports.h"

#include "core/files.h"
#include "core/outside.h"
#include "rules/protocol/web_form.h"

#include <cstdlib>

namespace fs = std::filesystem;

namespace
{
constexpr std::string_view head_ends = "\r\n\r\n";
constexpr std::size_t longest_head = 4096;
constexpr int most_reports = 200; // that nobody has read and taken away yet
constexpr const char* data_file = "local.data";

std::string answerWith(const std::string& status)
{
	return "HTTP/1.1 " + status + "\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
}

// A guest logs in with the device's id, so it is not kept where reports are read.
std::string withoutDeviceId(std::string detail)
{
	constexpr std::string_view mark = "[UUID=";
	if (const std::string id = textBetween(detail, mark, "]"); !id.empty())
		detail.replace(detail.find(mark) + mark.size(), id.size(), "...");
	return detail;
}

// A browser names the page that sends something: no web page that the player has open may write here.
bool comesFromWebPage(std::string_view head)
{
	return inLowerCase(std::string(head)).find("\r\norigin:") != std::string::npos;
}

std::optional<fs::path> freePlace(const fs::path& reports)
{
	std::error_code ignored;
	for (int number = 1; number <= most_reports; ++number)
		if (const fs::path place = reports / std::to_string(number); !fs::exists(place, ignored))
			return place;
	return {};
}

// No name that came with the report becomes part of a path.
bool keep(WebForm form, const fs::path& reports)
{
	const std::optional<fs::path> place = freePlace(reports);
	if (!place)
		return false;
	if (form.files.contains(data_file) && !replaceFile(*place / data_file, form.files[data_file]))
		return false;
	const std::string kind = form.texts["type"] == "1" ? "A problem" : "A suggestion";
	return replaceFile(*place / "report.txt",
		kind + " of player " + form.texts["playerId"] + "\n" + withoutDeviceId(form.texts["detail"]) + "\n");
}
}

std::optional<std::string> answerReport(std::string_view request, const fs::path& server_folder)
{
	const std::size_t head_length = request.substr(0, longest_head).find(head_ends);
	if (head_length == std::string_view::npos)
		return request.size() < longest_head ? std::nullopt : std::optional(answerWith("400 Bad Request"));
	const std::string_view head = request.substr(0, head_length + head_ends.size());
	if (textBetween(head, report_begins, " ") != UpLoadUrl)
		return answerWith("404 Not Found");
	if (comesFromWebPage(head))
		return answerWith("403 Forbidden");
	const std::size_t length =
		std::strtoull(textBetween(head, "Content-Length: ", "\r\n").c_str(), nullptr, 10);
	if (length > longest_report)
		return answerWith("413 Content Too Large");
	const std::string_view body = request.substr(head.size(), length);
	if (body.size() < length)
		return {};
	const std::optional<WebForm> form = readForm(body, textBetween(head, "boundary=", "\r\n"));
	if (!form || !form->texts.contains("detail"))
		return answerWith("400 Bad Request");
	return answerWith(keep(*form, server_folder / "reports") ? "200 OK" : "507 Insufficient Storage");
}
