// Why a gate stays shut: how long its wait still takes, or the stars that are missing and the friends who
// have helped. From here it can be opened in other ways.
#pragma once

enum class GateTip
{
	countdown = 1,
	stars = 2
};
void showTimeChannelTipView(GateTip mode);
void loadGateTip();
