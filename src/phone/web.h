// HTTP requests: small documents, pictures, and whether there is an internet at all. Every request is
// answered, within a time limit and never inside the call that made it. An address that begins with "/" lies
// on the game's own server.
#pragma once

#include "core/value.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>

void setHomeServer(const std::string& host, std::int64_t port); // no host: there is none
std::string wholeAddress(const std::string& address);

struct WebQuestion
{
	std::string address;
	std::size_t longest = 64 * 1024; // bytes; a longer answer counts as a failure
	std::string body = {};           // the request's body, if any
	std::string kind_of_body = {};
};
using WebAnswer = std::optional<std::string>; // none: the request failed
using HangUp = std::function<void()>;         // cancels the request: no answer will come
HangUp askWeb(const WebQuestion& question, std::function<void(const WebAnswer&)> answered);
// A none value on failure.
void askForRecord(const std::string& address, std::function<void(const Value&)> answered);

// The desktop contacts no outside host for this: it answers yes, unless `answerInternet` has said no.
void CheckConnectCURL(std::function<void(bool reachable)> answered);
void answerInternet(bool reachable);

// --- pictures: players' faces, notices, promoted games ---
std::filesystem::path NativeGetDownloadWeChatPath();
// Its path; empty unless `name` is a bare file name.
std::filesystem::path downloadedPicture(const std::string& name);
bool hasPicture(const std::string& name);
void deletePicture(const std::string& name);
// `done` gets the name when the file is there, and "" when the download failed.
void NativeAddWeChatHeadDownload(
	const std::string& address, const std::string& name, std::function<void(const std::string&)> done);

// --- files that could not be written ---
struct FlushError
{
	int type;
	std::string from;
};
bool storeDownload(const std::filesystem::path& file, const std::string& bytes); // notes a failure
std::vector<FlushError> GetFlushError();                                         // each is returned once

// --- other apps ---
void cCallURL(const std::string& address); // in the browser
std::string storePageAddress();            // of this game
void open_App_Store(const std::string& store_id);
constexpr const char* own_store_id = "0"; // no store has given this game a number yet
