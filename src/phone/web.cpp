#include "phone/web.h"

#include "core/disk_work.h"
#include "core/files.h"
#include "core/json.h"
#include "core/log.h"
#include "core/outside.h"
#include "core/steps.h"
#include "phone/link.h"
#include "phone/phone.h"
#include "phone/secure_wire.h"
#include "phone/storage.h"

#include <charconv>

namespace
{
constexpr double patience = 10; // s for a whole answer
constexpr std::size_t longest_head = 8 * 1024;
constexpr std::size_t longest_picture = 1024 * 1024;
constexpr int download_not_stored = 1; // a kind of flush error

constexpr std::string_view plain_scheme = "http://";
constexpr std::string_view secure_scheme = "https://";
constexpr std::string_view end_of_head = "\r\n\r\n";
constexpr std::string_view length_field = "\r\ncontent-length:";

std::string home;
bool internet = true;
std::vector<FlushError> flush_errors;

struct Place
{
	std::string host;
	bool secure;
	std::int64_t port = usualPort();
	std::string path = "/";

	std::int64_t usualPort() const { return secure ? 443 : 80; }
};

std::optional<Place> placeOf(std::string_view address)
{
	if (!isWebAddress(address))
		return {};
	const bool secure = address.starts_with(secure_scheme);
	address.remove_prefix((secure ? secure_scheme : plain_scheme).size());
	const std::string_view server = address.substr(0, address.find('/'));
	Place place{std::string(server.substr(0, server.find(':'))), secure};
	if (server.size() < address.size())
		place.path = address.substr(server.size());
	if (place.host.size() < server.size())
	{
		const std::string_view port = server.substr(place.host.size() + 1);
		if (!isDigits(port) || std::from_chars(port.begin(), port.end(), place.port).ec != std::errc())
			return {};
	}
	return place;
}

// In HTTP/1.0, whose answers never come in chunks.
std::string wordsOf(const Place& place, const WebQuestion& question)
{
	const std::string& body = question.body;
	std::string words = (body.empty() ? "GET " : "POST ") + place.path + " HTTP/1.0\r\nHost: " + place.host;
	if (place.port != place.usualPort())
		words += ":" + std::to_string(place.port);
	if (!body.empty())
		words += "\r\nContent-Length: " + std::to_string(body.size());
	if (!question.kind_of_body.empty())
		words += "\r\nContent-Type: " + question.kind_of_body;
	return words + std::string(end_of_head) + body;
}

bool saysYes(std::string_view head)
{
	return head.starts_with("HTTP/1.0 200") || head.starts_with("HTTP/1.1 200");
}

std::optional<std::size_t> promisedLength(const std::string& head)
{
	const std::size_t field = inLowerCase(head).find(length_field);
	if (field == std::string::npos)
		return {};
	return std::strtoull(head.c_str() + field + length_field.size(), nullptr, 10);
}

// One request, on a connection of its own. The delayed step that ends it keeps it alive until then.
class Errand : public std::enable_shared_from_this<Errand>
{
public:
	Errand(std::size_t longest, std::function<void(const WebAnswer&)> answered)
		: longest_(longest), answered_(std::move(answered))
	{
	}

	void go(const Place& place, const WebQuestion& question)
	{
		waiting_ = after(patience, appLifetime(), [self = shared_from_this()] { self->end({}); });
		const auto dial = place.secure ? dialSecurely : dialServer;
		wire_ = dial(place.host, place.port,
			{.answered = [this, words = wordsOf(place, question)](bool up)
				{ up ? wire_->send(words) : end({}); },
				.received = [this](std::string_view bytes) { take(bytes); },
				.lost = [this] { wire_->wasCutOff() ? end({}) : look(true); }});
		if (!wire_)
			end({});
	}

	void end(WebAnswer answer)
	{
		if (!answered_)
			return;
		after(0, appLifetime(),
			[self = shared_from_this(), tell = std::exchange(answered_, nullptr), told = std::move(answer)]
			{
				self->wire_.reset();
				if (!self->taken_back_)
					tell(told);
			});
		cancelStep(waiting_);
	}

	void hangUp()
	{
		taken_back_ = true;
		wire_.reset();
		end({});
	}

private:
	void take(std::string_view bytes)
	{
		if (!answered_)
			return;
		heard_ += bytes;
		look(false);
	}

	void look(bool hung_up)
	{
		const std::size_t head_size = heard_.find(end_of_head);
		if (head_size == std::string::npos)
		{
			if (hung_up || heard_.size() > longest_head)
				end({});
			return;
		}
		const std::string_view body = std::string_view(heard_).substr(head_size + end_of_head.size());
		const std::optional<std::size_t> promised = promisedLength(heard_.substr(0, head_size));
		const std::size_t length = promised.value_or(body.size());
		const bool broken_off = hung_up && body.size() < length;
		if (!saysYes(heard_) || length > longest_ || broken_off)
			end({});
		else if (hung_up || (promised && body.size() >= length))
			end(std::string(body.substr(0, length)));
	}

	std::size_t longest_;
	std::function<void(const WebAnswer&)> answered_; // empty once the answer is on its way
	std::unique_ptr<Wire> wire_;
	std::string heard_;
	StepId waiting_ = 0;
	bool taken_back_ = false;
};

bool noteFailure(const std::filesystem::path& file, bool stored)
{
	if (!stored)
		flush_errors.push_back({download_not_stored, file.filename().string()});
	return stored;
}

// Looks once a frame: a ranking brings many pictures at a time, and none of them may hold up a frame.
void tellOnceStored(
	const std::string& name, const DiskJob& writing, const std::function<void(const std::string&)>& done)
{
	if (writing.isDone())
		done(noteFailure(name, writing.wait()) ? name : "");
	else
		after(0, appLifetime(), [=] { tellOnceStored(name, writing, done); });
}
}

void setHomeServer(const std::string& host, std::int64_t port)
{
	home = host.empty() ? "" : std::string(plain_scheme) + host + ":" + std::to_string(port);
}

std::string wholeAddress(const std::string& address)
{
	return address.starts_with('/') ? home + address : address;
}

HangUp askWeb(const WebQuestion& question, std::function<void(const WebAnswer&)> answered)
{
	const auto errand = std::make_shared<Errand>(question.longest, std::move(answered));
	if (const std::optional<Place> place = placeOf(wholeAddress(question.address)))
		errand->go(*place, question);
	else
		errand->end({});
	return [known = std::weak_ptr(errand)]
	{
		if (const auto under_way = known.lock())
			under_way->hangUp();
	};
}

void askForRecord(const std::string& address, std::function<void(const Value&)> answered)
{
	askWeb({address},
		[tell = std::move(answered)](const WebAnswer& answer)
		{
			const std::optional<Value> document = parseJson(answer.value_or(""));
			tell(document && document->isRecord() ? *document : Value());
		});
}

void CheckConnectCURL(std::function<void(bool)> answered)
{
	after(0, appLifetime(), [tell = std::move(answered)] { tell(internet); });
}

void answerInternet(bool reachable)
{
	internet = reachable;
}

// --- pictures ---

std::filesystem::path NativeGetDownloadWeChatPath()
{
	return writableFolder();
}

std::filesystem::path downloadedPicture(const std::string& name)
{
	return isBareFileName(name) ? NativeGetDownloadWeChatPath() / "WeChatHead" / name
								: std::filesystem::path();
}

bool hasPicture(const std::string& name)
{
	std::error_code failed;
	return std::filesystem::is_regular_file(downloadedPicture(name), failed);
}

void deletePicture(const std::string& name)
{
	std::error_code failed;
	if (hasPicture(name))
		std::filesystem::remove(downloadedPicture(name), failed);
}

void NativeAddWeChatHeadDownload(
	const std::string& address, const std::string& name, std::function<void(const std::string&)> done)
{
	if (!isBareFileName(name))
	{
		after(0, appLifetime(), [tell = std::move(done)] { tell(""); });
		return;
	}
	askWeb({address, longest_picture},
		[name, tell = std::move(done)](const WebAnswer& picture)
		{
			if (!picture || picture->empty())
				return tell("");
			const DiskJob writing(
				[file = downloadedPicture(name), bytes = *picture] { return replaceFile(file, bytes); });
			tellOnceStored(name, writing, tell);
		});
}

bool storeDownload(const std::filesystem::path& file, const std::string& bytes)
{
	return noteFailure(file, replaceFile(file, bytes));
}

std::vector<FlushError> GetFlushError()
{
	return std::exchange(flush_errors, {});
}

// --- other apps ---

void cCallURL(const std::string& address)
{
	cCallURLNoKill(wholeAddress(address));
}

std::string storePageAddress()
{
	return "https://play.google.com/store/apps/details?id=" + GetPackageName();
}

void open_App_Store(const std::string& store_id)
{
	if (!isDigits(store_id))
		return logwarn("this is no number of a store, and is not opened:", store_id);
	cCallURL("https://apps.apple.com/app/id" + store_id);
}
