// The named timelines of a layout: what moves when, with its sounds. A timeline takes its time even when
// nothing is drawn. It writes values to its nodes lazily: when they are drawn, touched or reached through
// their parent, and at its end.
#pragma once

#include "engine/geometry.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Node;

bool isPathOfTags(std::string_view target); // like "1/2"; any other target is a member's name

class Timelines
{
public:
	enum class Ease
	{
		in_out,
		in,
		out,
		over, // a little too far, then back
		line,
		jump
	};

	// What a track changes. `place` sets the node's position, `way` is an offset from its resting position.
	enum class Change
	{
		place,
		way,
		scale,
		turn,
		opacity,
		color,
		art,
		visible
	};

	// A value of any of them: one, two or three numbers, or the name of a frame.
	struct Look
	{
		float x = 0, y = 0, z = 0;
		std::string art;

		bool operator==(const Look&) const = default;
	};

	struct Key
	{
		float time = 0;
		Ease ease = Ease::in_out;
		Look look;
	};

	struct Track
	{
		int target = 0; // index in Book::targets
		Change change = Change::place;
		std::vector<Key> keys;
	};

	// An event at a point in time: a sound, a callback key, or the start of a nested layout's timeline.
	struct Cue
	{
		enum class Kind
		{
			sound,
			key,
			play
		};
		float time = 0;
		Kind kind = Kind::sound;
		std::string name;
		std::string member; // that plays the timeline
	};

	struct Timeline
	{
		std::string name;
		float length = 0;
		bool loop = false;
		std::vector<Track> tracks;
		std::vector<Cue> cues; // by time
	};

	// What all nodes of one layout share.
	struct Book
	{
		std::string layout;
		std::vector<std::string> targets; // a member's name, or a path of tags like "1/2"
		std::map<std::string, Timeline, std::less<>> timelines;
	};

	explicit Timelines(Node& root);
	~Timelines();

	void setBook(std::shared_ptr<const Book> book);
	void takeFrom(const Timelines& model); // its timelines and the resting look of its nodes

	const std::string& layout() const { return book_->layout; }
	bool has(std::string_view name) const { return book_->timelines.contains(name); }
	float length(std::string_view name) const;
	const std::string& playing() const;

	void play(std::string_view name, std::function<void()> on_end);
	void stop();
	void show(); // writes what the playing timeline gives its nodes now
	void rest(); // stops, and restores all values that timelines have changed

	void pause(); // the root leaves the screen, and comes back
	void resume();
	void leaveScene(); // a loop resumes when the scene comes back; all else ends without its callback

	static void treeChanged(); // some node came or went: targets are looked up anew

	static void onKey(std::function<void(Node& layer, const std::string& key)> function);

private:
	class Playing;
	struct Moved; // a value of a node that a timeline has changed

	double elapsed() const;
	void goOn(Playing& playing);
	void tell(const Cue& cue);
	void end();
	void write(double seconds);
	void findNodes();
	void turnTo(const Timeline& timeline);
	void giveBack(const std::vector<Moved>& moved);

	Node& root_;
	std::shared_ptr<const Book> book_;
	std::shared_ptr<Playing> playing_;
	std::vector<Node*> nodes_; // by target
	unsigned nodes_found_ = 0; // at this state of the tree
	std::vector<Moved> moved_; // by track of the timeline that wrote last
	const Timeline* written_ = nullptr;
};
