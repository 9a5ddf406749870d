#include "rules/protocol/web_form.h"

namespace
{
constexpr std::string_view head_ends = "\r\n\r\n";
constexpr std::size_t nowhere = std::string_view::npos;

std::string headOfPart(const std::string& boundary, const std::string& name)
{
	return "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + name + "\"";
}
}

std::string packForm(const WebForm& form, const std::string& boundary)
{
	std::string body;
	for (const auto& [name, words] : form.texts)
		body += headOfPart(boundary, name) + "\r\n\r\n" + words + "\r\n";
	for (const auto& [name, bytes] : form.files)
		body += headOfPart(boundary, name) + "; filename=\"" + name +
			"\"\r\nContent-Type: application/octet-stream\r\n\r\n" + bytes + "\r\n";
	return body + "--" + boundary + "--\r\n";
}

std::optional<WebForm> readForm(std::string_view body, const std::string& boundary)
{
	const std::string opening = "--" + boundary;
	const std::string between = "\r\n" + opening;
	if (boundary.empty() || !body.starts_with(opening))
		return {};
	body.remove_prefix(opening.size());
	WebForm form;
	while (!body.starts_with("--"))
	{
		const std::size_t end = body.find(between);
		const std::string_view part = body.substr(0, end);
		const std::size_t head_length = part.find(head_ends);
		if (end == nowhere || head_length == nowhere)
			return {};
		const std::string_view head = part.substr(0, head_length);
		auto& kind = head.find("; filename=") == nowhere ? form.texts : form.files;
		kind[textBetween(head, "; name=\"", "\"")] = part.substr(head_length + head_ends.size());
		body.remove_prefix(end + between.size());
	}
	return form;
}

std::string textBetween(std::string_view text, std::string_view before, std::string_view behind)
{
	const std::size_t mark = text.find(before);
	if (mark == nowhere)
		return "";
	text.remove_prefix(mark + before.size());
	const std::size_t length = text.find(behind);
	return length == nowhere ? "" : std::string(text.substr(0, length));
}
