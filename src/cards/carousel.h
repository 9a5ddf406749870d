// The heroes in a row, the one in the middle larger than its neighbours. It never follows the finger.
#pragma once

#include "core/handle.h"
#include "engine/scene/node.h"
#include "player/progress/card_data.h"

#include <functional>
#include <vector>

class Carousel
{
public:
	// `changed` is told whenever another card has come to the middle.
	void build(Node& row, int cards, std::function<void()> changed);
	void showCards(const std::vector<CommonCardData>& cards) const;
	void pointAtMiddle() const; // with a hand, for a moment

	int slot() const { return slot_; } // of the card in the middle, from 1
	void jumpTo(int slot);
	void glideTo(int slot, Node& screen); // which takes no touch meanwhile

private:
	void scrollTo(float distance);

	Handle<Node> row_;
	int cards_ = 0;
	int slot_ = 1;
	std::function<void()> changed_;
};

// Fills a "Gui09.1".
void showCard(Node& cell, const CommonCardData& card, bool lively);
