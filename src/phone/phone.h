// The platform interface: all that the game asks of the phone that it runs on. `phone/` implements it for a
// Linux desktop; a port to a real phone would implement it anew. Whatever takes time is answered in a later
// frame, by calling one of the game's entry points by its name.
#pragma once

#include "core/value.h"
#include "rules/define.h"

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

struct PhoneSetup
{
	std::filesystem::path folder;            // where this installation keeps its files
	int platform = PLATFORM_ANDROID;         // as which kind of phone the desktop presents itself
	std::optional<std::string> channel = {}; // overrides the channel in assets/ext_id
	bool debug = false;                      // `./play --debug`
	std::function<void(std::string_view entry_point, const Value::List& arguments)> answer;
};
void openPhone(PhoneSetup setup);

// --- the device and the installed app ---
int TARGET_PLATFORM();
std::string GetDeviceID(); // 36 characters, the same for as long as the game is installed
std::string GetDeviceInfo();
bool GetDeviceAirPlaneSetting();
int GetSimState();
std::string GetPackageName();
std::string cGetAndroidVersion(); // the installed app's version, "2.1.0.0"
std::string cGetAppVersion();

struct ClientVersion
{
	int resources; // as runtime/text/formats.h reads it
	bool debug;
};
ClientVersion NativeGetClientVersion();

const std::filesystem::path& phoneFolder();
// A file that came with the app. Empty when there is none: a file that matters is never empty.
std::string packagedFile(std::string_view name);

// --- notifications ---
// One for each id: a newer one takes the older one's place.
void SetAlarmNoticfy(int id, const std::string& title, const std::string& body, double seconds, int = 0);
void CancelAlarmNoticfy(int id);
void cPushBindAlise(const std::string& alias); // the developers can push messages to this device by that name

// --- other apps ---
void cCallURLNoKill(const std::string& address);                // in the browser or store; the game stays
bool cSaveImageToGallery(const std::filesystem::path& picture); // false when there is no room, or no picture

// --- social networks ---
// A sign-in is answered later, by one of the entry points of account/sign_in.cpp.
void cLoginToFacebook();
void cLogoutFacebook();
void cLoginToWeChat();
// An invitation for one contact. `app_data` comes back in the game of whoever follows it.
void cAppDataShareToSceneSession(const std::string& title, const std::string& description,
	const std::string& app_data, const std::string& thumbnail, int target);
void cCheckAppData(); // which invitation has opened the app? Answers to OnAppDataWeChatCallback
void cStopLocation();
// Ends at ShareToFacebookCallback, 0 when it was shared. A newer share takes an older one's place.
void cShareToFacebook(const std::string& title, const std::string& words, const std::string& link,
	const std::filesystem::path& picture, int flag);
std::string GetMD5(std::string_view text); // the social networks identify a picture by it

// --- payments ---
// Each ends at one of the entry points of payments/providers.cpp.
int cIsPlayStoreAvaiable(); // 0: available
// Gives the payment's id, which its answer will name.
std::int64_t cBuyTheDiamond(const std::string& index, const std::string& price, const std::string& name,
	int pay_type, std::int64_t player);
// 1 Alipay, 2 WeChat Pay.
void cTovinZhifu(int app, const std::string& name, double amount, std::int64_t index);
void buyIAPStart(const std::string& product);
void cFinishPayment(std::int64_t payment); // its goods are stored: it is never reported again
void cRequestTMResult(const std::string& transaction, const std::string& time); // of a payment under way

void showiOSPurchase();
int cOfferWallShowOfferwall(); // 0: shown
bool cIsAppInstalled(const std::string& package);
int cIsWeChatAvilible(); // 0: not available

// --- problem reports ---
// Ends at NotifyUploadResault, which is told whether the report has arrived. One at a time.
struct WebForm;
void UploadReport(const std::string& address, const WebForm& report);
void CancelUploadBug(); // no callback follows

// --- leaving ---
void ExitApp();
void cDoExit();
bool appIsLeaving(); // for the frame loop

// --- advertisements ---
void cShowAds();               // a short one, between two screens
int cVideoAdIsAdPlayable();    // 0: there is a video, and none is playing
void cVideoAdPlayAd();         // ends at "videoAdFinished" or "videoAdLeft"
void setMapVedioOpen(int tag); // this place of the map has shown its video
bool isMapVideoTaken(int tag);

// --- for use inside phone/ ---
std::string newId();                         // 36 characters
std::string keptId(const std::string& name); // 36 characters, drawn once and kept in a file of this name
void answerGame(std::string_view entry_point, const Value::List& arguments);
