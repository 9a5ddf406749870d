#include "runtime/ui/timeline_keys.h"

#include "core/log.h"
#include "engine/scene/node.h"
#include "runtime/ui/layouts.h"

#include <charconv>

namespace
{
constexpr char reset_key = '&';
constexpr char hit_key = '@';
constexpr char mask_key = '$';

// No layout needs more of a hit or a mask than its timeline shows.
void doHit(Node&, const std::string&) {}
void moveMask(Node&, const std::string&) {}

void runAnimations(Node&, const std::string& key)
{
	dlog("runAnimation()", key);
}

// "$12Z1" names the child with the tag 12. Of several such groups the last counts; without one the tag is 0.
int maskTag(const std::string& key)
{
	int tag = 0;
	const char* end = key.data() + key.size();
	for (std::size_t at = key.find(mask_key); at != key.npos; at = key.find(mask_key, at + 1))
	{
		int number = 0;
		const auto read = std::from_chars(key.data() + at + 1, end, number);
		if (read.ec == std::errc() && read.ptr != end && *read.ptr == 'Z')
			tag = number;
	}
	return tag;
}
}

bool GameLayer_RegistCallBack(Node& layer, const std::string& key)
{
	if (key.starts_with(reset_key))
		return false; // the nodes of a layout that was just built are at their resting places already
	if (!key.starts_with(mask_key))
		return true;
	if (Node* mask = layer.child(maskTag(key)))
		removeNodeByActionTime(*mask, layer.timelineLength("Default Timeline"));
	else
		dlog("unKnown mask error 0!", key);
	return true;
}

void reachCallbackKey(Node& layer, const std::string& key)
{
	if (key.starts_with(hit_key))
		doHit(layer, key);
	else if (key.starts_with(mask_key))
		moveMask(layer, key);
	else if (!key.starts_with(reset_key))
		runAnimations(layer, key);
}
