#include "account/sign_in.h"

#include "engine/settings.h"
#include "player/link/device_ids.h"
#include "player/link/social_identity.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"

namespace
{
constexpr const char* wechat_flag = "loginInWeChat";
constexpr const char* facebook_flag = "loginInFacebook";

void setFlag(const char* flag, bool signed_in)
{
	setSetting(flag, signed_in);
	saveSettings();
}

std::string textAt(const Value::List& arguments, std::size_t place)
{
	return place < arguments.size() ? arguments[place].text() : "";
}

void signedIn(const char* flag, const std::string& id)
{
	takeWaitScreenOff();
	setFlag(flag, true);
	SetBindUUIDWithFile(id);
	refreshButton();
}
}

bool checkloginInWithWeChat()
{
	return settingBool(wechat_flag);
}

bool checkloginInWithFacebook()
{
	return settingBool(facebook_flag);
}

void setlogoutWithWeChat()
{
	setFlag(wechat_flag, false);
}

void setlogoutWithFacebook()
{
	setFlag(facebook_flag, false);
}

void loadSignIn()
{
	declareVar("LoginToWeChatWithUserInfoCallback",
		[](const Value::List& arguments)
		{
			signedIn(wechat_flag, textAt(arguments, 0));
			const std::int64_t sex = arguments.size() > 3 ? arguments[3].whole() : 0;
			setWechatInfo(textAt(arguments, 1), textAt(arguments, 2), sex);
		});
	declareVar("LoginToFacebookWithUserInfoCallback",
		[](const Value::List& arguments)
		{
			signedIn(facebook_flag, textAt(arguments, 0));
			setFacebookInfo(textAt(arguments, 1), textAt(arguments, 2));
		});
	declareVar("LoginToWeChatCallback",
		[](const Value::List& arguments)
		{
			SetBindUUIDWithFile(textAt(arguments, 0));
			refreshButton();
		});
	for (const char* failure : {"LoginWechatWithUseloginfailure", "LoginFaceBookWithUseloginfailure"})
		declareVar(failure, [](const Value::List&) { takeWaitScreenOff(); });
}
