#include "player/link/social_identity.h"

#include "phone/phone.h"
#include "player/client.h"
#include "rules/protocol/names.h"

void setWechatInfo(const std::string& nickname, const std::string& head_url, std::int64_t sex)
{
	ClientStatus& status = g_client.status;
	status.weChatNickname = nickname;
	status.weChatHeadimgurl = head_url;
	status.sex = sex;
	// The network's address of the largest picture, in a size that is enough.
	if (head_url.ends_with("/0"))
		status.weChatHeadimgurl.replace(head_url.size() - 1, 1, "96");
}

void setFacebookInfo(const std::string& nickname, const std::string& head_url)
{
	g_client.status.facebookNickname = checkUtfBytes(nickname) ? "nickname" : nickname;
	g_client.status.facebookHeadimgurl = head_url;
}

void forgetSocialProfile()
{
	setWechatInfo("", "", 0);
	setFacebookInfo("", "");
}

Value::List socialProfile()
{
	const ClientStatus& status = g_client.status;
	const bool wechat = status.loginType == LOGIN_TYPE_WECHAT;
	const bool facebook = status.loginType == LOGIN_TYPE_FACEBOOK;
	const std::string& nickname = wechat ? status.weChatNickname : status.facebookNickname;
	const std::string& picture = wechat ? status.weChatHeadimgurl : status.facebookHeadimgurl;
	if ((!wechat && !facebook) || nickname.empty() || picture.empty())
		return {"", "", "", ""};
	return {nickname, picture, GetMD5(picture), wechat ? Value(status.sex) : Value("")};
}
