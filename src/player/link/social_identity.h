// Name and picture that a sign-in with a social network has brought, for the world server. They last until
// the world has them.
#pragma once

#include "core/value.h"

#include <string>

void setWechatInfo(const std::string& nickname, const std::string& head_url, std::int64_t sex);
void setFacebookInfo(const std::string& nickname, const std::string& head_url);
void forgetSocialProfile();

// Nickname, picture address, its digest and sex; four empty texts where there is no such profile.
Value::List socialProfile();
