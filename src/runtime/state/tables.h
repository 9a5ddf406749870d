// Records that several screens read and write. Each screen fills its own; the others see what is there.
#pragma once

#include "core/callback_slot.h"
#include "engine/scene/node.h"
#include "runtime/ui/popup.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// The live scenes, and popups that others must be able to find.
struct SceneSlots
{
	Handle<Node> mainScene; // the opening
	Handle<Node> loadScene; // the login
	Handle<Node> gateScene; // the map
	Handle<Node> fightScene;
	Handle<Node> loginWaitScene; // lies over the login while that runs
	Popup TimeErrorTip;          // the device's clock is wrong
	Popup VIPgiftScene;          // the offer of the VIP pack
	Popup goStoreScene;          // there is too little of a currency
};
inline SceneSlots SceneTable;

// Built once at start and kept for the whole run, so that a level opens at once.
struct KeptScenes
{
	NodePtr fightScene;
	NodePtr gateScene;
	std::map<std::string, std::vector<NodePtr>, std::less<>> layouts;
};
inline KeptScenes PreLoadingGlobalResource;

// How a level ended.
struct ResultScreen
{
	Popup gameLayer;      // its panel, while that stands
	bool newGate = false; // the result has opened the next level

	Handle<Node> scoreUsNode; // after a win: asks for a rating

	// While its score is being shared with a network; told how that went.
	CallbackSlot<std::int64_t> shareWeiXinCallBack;
	CallbackSlot<std::int64_t> shareFaceBookCallBack;

	CallbackSlot<int> jumpMapCallBack;             // told a TYPE_JUMPMAP_...
	CallbackSlot<std::int64_t> buyJumpNumCallBack; // told how many skips there are now

	// After many lost tries: lies over everything, and lets what helps stand out.
	Popup failTimesTipView;
};
inline ResultScreen pveCheckViewTable;
