// What the game asks of the web: small documents, pictures, and whether there is an internet at all. Every
// question is answered, within a time limit and never inside the call that asked. An address that begins with
// "/" lies on the game's own server.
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
	std::size_t longest = 64 * 1024; // bytes; a longer answer is none
	std::string body = {};           // what is handed over, if anything
	std::string kind_of_body = {};
};
using WebAnswer = std::optional<std::string>; // none: it cannot be had
using HangUp = std::function<void()>;         // takes the question back: no answer will come
HangUp askWeb(const WebQuestion& question, std::function<void(const WebAnswer&)> answered);
void askForRecord(const std::string& address, std::function<void(const Value&)> answered); // none, likewise

// The desktop asks nobody outside: it has an internet until it is told otherwise.
void CheckConnectCURL(std::function<void(bool reachable)> answered);
void answerInternet(bool reachable);

// --- pictures: players' faces, notices, promoted games ---
std::filesystem::path NativeGetDownloadWeChatPath();
std::filesystem::path downloadedPicture(const std::string& name); // where it lies; empty for no bare name
bool hasPicture(const std::string& name);
void deletePicture(const std::string& name);
// `done` gets the name when the file is there, and "" when it cannot be had.
void NativeAddWeChatHeadDownload(
	const std::string& address, const std::string& name, std::function<void(const std::string&)> done);

// --- files that could not be written ---
struct FlushError
{
	int type;
	std::string from;
};
bool storeDownload(const std::filesystem::path& file, const std::string& bytes); // notes a failure
std::vector<FlushError> GetFlushError();                                         // each is told once

// --- other apps ---
void cCallURL(const std::string& address); // in the browser
std::string storePageAddress();            // of this game
void open_App_Store(const std::string& store_id);
constexpr const char* own_store_id = "0"; // no store has given this game a number yet
