#include "board_view/sparks.h"

#include "board_view/places.h"
#include "core/clock.h"
#include "engine/draw/canvas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace
{
constexpr std::size_t most_pieces = 500; // more cannot be told apart
constexpr float air = 0.22f;             // seconds in which the air takes most of a piece's speed
constexpr float fade_from = 0.6f;
constexpr int sparks_tag = 171;
constexpr int above_effects = 20;

constexpr float radians(float degrees)
{
	return degrees * std::numbers::pi_v<float> / 180;
}

class Sparks : public Node
{
public:
	Sparks() { everyFrame(true); }

	void add(const Spray& spray, Point at, Color tint, float delay)
	{
		for (int i = 0; i < spray.count && pieces_.size() < most_pieces; ++i)
		{
			const float direction = radians(spray.direction + randomForLooks(-0.5f, 0.5f) * spray.spread);
			const float speed = spray.speed * randomForLooks(0.5f, 1.2f);
			const float around = radians(randomForLooks(0, 360)), far = spray.area * randomForLooks(0, 1);
			pieces_.push_back({.spray = &spray,
				.frame =
					static_cast<int>(randomForLooks(0, 0.999f) * static_cast<float>(spray.frames.size())),
				.from = at + Point{std::cos(around), std::sin(around)} * far,
				.speed = {std::cos(direction) * speed, std::sin(direction) * speed},
				.born = gameTime() + delay,
				.life = spray.seconds * randomForLooks(0.75f, 1.25f),
				.turn = randomForLooks(0, 360),
				.spin = spray.spin * randomForLooks(-1, 1),
				.tint = tint});
		}
	}

	void advance(double) override
	{
		std::erase_if(pieces_, [](const Piece& piece) { return gameTime() >= piece.born + piece.life; });
	}

	void draw(Canvas& canvas) const override
	{
		for (const Piece& piece : pieces_)
			if (const auto age = static_cast<float>(gameTime() - piece.born); age >= 0 && age < piece.life)
				drawPiece(canvas, piece, age);
	}

private:
	struct Piece
	{
		const Spray* spray;
		int frame;
		Point from, speed;
		double born;
		float life, turn, spin;
		Color tint;
	};

	static void drawPiece(Canvas& canvas, const Piece& piece, float age)
	{
		const Spray& style = *piece.spray;
		const float part = age / piece.life;
		Point place = piece.from + piece.speed * (air * (1 - std::exp(-age / air)));
		place.y += style.gravity * age * age / 2;
		const float size = style.start_scale + (style.end_scale - style.start_scale) * part;
		const float turn = radians(piece.turn + piece.spin * age);
		const float cosine = std::cos(turn) * size, sine = std::sin(turn) * size;
		const float fade = part < fade_from ? 1 : (1 - part) / (1 - fade_from);
		const std::string& frame = style.frames[piece.frame];
		const Size whole = frameSize(frame);
		canvas.push({cosine, sine, -sine, cosine, place.x, place.y}, fade);
		canvas.picture(frame, {-whole.width / 2, -whole.height / 2, whole.width, whole.height},
			{.color = piece.tint, .light = style.light});
		canvas.pop();
	}

	std::vector<Piece> pieces_;
};
}

void spray(const Spray& spray, Point board_point, Color tint, float delay)
{
	Node* layer = upperEffects();
	if (!layer || spray.frames.empty())
		return;
	auto* sparks = static_cast<Sparks*>(layer->child(sparks_tag));
	if (!sparks)
	{
		const auto made = std::make_shared<Sparks>();
		layer->addChild(made, above_effects, sparks_tag);
		sparks = made.get();
	}
	sparks->add(spray, gameViewPointConvertTo(board_point, *layer), tint, delay);
}
