// A report on its way to the makers of the game. It holds what a guest logs in with: so it travels by https
// or to a server on this machine, and no log shows it.
#include "core/log.h"
#include "phone/phone.h"
#include "phone/web.h"
#include "rules/protocol/web_form.h"

#include <utility>

namespace
{
HangUp running;

bool isSafeWay(const std::string& address)
{
	return address.starts_with("https://") || address.starts_with("http://127.0.0.1:") ||
		address.starts_with("http://localhost:");
}
}

void UploadReport(const std::string& address, const WebForm& report)
{
	CancelUploadBug();
	const std::string boundary = newId();
	WebQuestion question{.address = wholeAddress(address),
		.body = packForm(report, boundary),
		.kind_of_body = "multipart/form-data; boundary=" + boundary};
	if (!isSafeWay(question.address))
	{
		dlog("there is no safe way for a report");
		question = {}; // fails like a dead address
	}
	running = askWeb(
		question, [](const WebAnswer& answer) { answerGame("NotifyUploadResault", {answer.has_value()}); });
}

void CancelUploadBug()
{
	if (const HangUp hang_up = std::exchange(running, nullptr))
		hang_up();
}
