#include "cards/carousel.h"

#include "engine/scene/actions.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
constexpr float cell_width = 130;
constexpr float side_scale = 0.65f;
constexpr float middle_gain = 0.25f;
constexpr float glide_seconds = 0.5f;

// In a card's upper corners. The window's edge would cut them on the cards beside the middle one, so there
// they move inwards.
constexpr float lock_place = 52;
constexpr float crown_place = -58;
constexpr float move_inwards = 24;

constexpr float distanceOf(int slot)
{
	return static_cast<float>(slot - 1) * cell_width;
}

std::string characterOf(const CommonCardData& card)
{
	return std::to_string(card.DataId / 100 % 10 + 1);
}
}

void showCard(Node& cell, const CommonCardData& card, bool lively)
{
	setText(cell, "name", card.Name);
	setPicture(cell, "quality", getCardQualitySpriteFrame(card.Quality));
	show(cell, "not_owned", card.UId == 0);
	cell.play(card.IsInArmy ? "Timeline1" : "Timeline3");
	memberOf(cell, "character")->play((lively ? "player" : "staticPlayer") + characterOf(card));
}

void Carousel::build(Node& row, int cards, std::function<void()> changed)
{
	row_ = row.shared_from_this();
	cards_ = cards;
	changed_ = std::move(changed);
	for (int slot = 1; slot <= cards; ++slot)
		row.addChild(getLayoutNode("Gui09.1", Point{distanceOf(slot), 0}), 0, slot);
}

void Carousel::showCards(const std::vector<CommonCardData>& cards) const
{
	int slot = 1;
	for (const CommonCardData& card : cards)
	{
		showCard(*row_->child(slot), card, slot == slot_);
		++slot;
	}
}

void Carousel::pointAtMiddle() const
{
	memberOf(*row_->child(slot_), "pointer")->play("Timeline1");
}

void Carousel::jumpTo(int slot)
{
	slot_ = std::clamp(slot, 1, cards_);
	scrollTo(distanceOf(slot_));
}

void Carousel::glideTo(int slot, Node& screen)
{
	const float from = distanceOf(slot_);
	const float to = distanceOf(std::clamp(slot, 1, cards_));
	const auto glide = [this, from, to](float part) { scrollTo(std::lerp(from, to, part)); };
	showModulLayer(screen).run(
		sequence(easeInOut(during(glide_seconds, glide)), call([glide] { glide(1); }), removeNode()));
}

void Carousel::scrollTo(float distance)
{
	row_->position.x = -distance;
	for (const NodePtr& cell : row_->children())
	{
		const float side = std::clamp((cell->position.x - distance) / cell_width, -1.0f, 1.0f);
		const float aside = std::abs(side);
		const float scale = side_scale + middle_gain * (1 - aside);
		cell->scale = {scale, scale};
		memberOf(*cell, "shade")->opacity = aside;
		memberOf(*cell, "not_owned")->position.x = lock_place - move_inwards * std::max(side, 0.0f);
		memberOf(*cell, "crown")->position.x = crown_place - move_inwards * std::min(side, 0.0f);
	}
	const int nearest = static_cast<int>(std::lround(distance / cell_width)) + 1;
	if (std::exchange(slot_, nearest) != nearest)
		changed_();
}
