#include "engine/scene/layout_file.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/log.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <map>
#include <set>
#include <utility>

namespace
{
using Json = nlohmann::json;

constexpr int most_repeats = 1000;
constexpr std::string_view ending = ".json";

std::filesystem::path folder()
{
	return assetFile("layouts");
}

const Json& recordIn(const Json& json)
{
	static const Json none = Json::object();
	return json.is_object() ? json : none;
}

std::string baseName(std::string_view name)
{
	if (name.ends_with(ending))
		name.remove_suffix(ending.size());
	return std::string(name);
}

// One JSON object, read field by field. Remembers where it stands, so that a complaint can be found, and
// which fields were asked for: any other one is a mistake.
class Fields
{
public:
	Fields(const Json& object, std::string where, std::vector<std::string>& problems)
		: object_(object), where_(std::move(where)), problems_(problems)
	{
		if (!object.is_object())
			complain("", "should be {...}");
	}
	~Fields()
	{
		if (object_.is_object())
			for (const auto& [key, value] : object_.items())
				if (!asked_.contains(key))
					complain(key, "is no field that is known here");
	}
	Fields(const Fields&) = delete;
	Fields& operator=(const Fields&) = delete;

	// An object that stands in this one under `key`.
	Fields inner(const std::string& key, const Json& object)
	{
		asked_.insert(key);
		return {object, whereIs(key), problems_};
	}

	void complain(const std::string& key, const std::string& what)
	{
		problems_.push_back((key.empty() ? where_ : whereIs(key)) + " " + what);
	}

	const Json* find(const std::string& key)
	{
		asked_.insert(key);
		if (!object_.is_object())
			return nullptr;
		const auto found = object_.find(key);
		return found == object_.end() ? nullptr : &*found;
	}

	void read(const std::string& key, float& value)
	{
		if (const Json* json = expect(key, &Json::is_number, "should be a number"))
			value = json->get<float>();
	}
	void read(const std::string& key, int& value)
	{
		if (const Json* json = expect(key, &Json::is_number_integer, "should be a whole number"))
			value = json->get<int>();
	}
	void read(const std::string& key, bool& value)
	{
		if (const Json* json = expect(key, &Json::is_boolean, "should be true or false"))
			value = json->get<bool>();
	}
	void read(const std::string& key, std::string& value)
	{
		if (const Json* json = expect(key, &Json::is_string, "should be a text"))
			value = json->get<std::string>();
	}
	void read(const std::string& key, Point& value)
	{
		if (const Json* json = find(key); json && !asPoint(*json, value))
			complain(key, "should be [x, y]");
	}
	void read(const std::string& key, std::optional<Size>& value)
	{
		if (Point point; find(key))
		{
			read(key, point);
			value = Size{point.x, point.y};
		}
	}
	void read(const std::string& key, std::optional<Rect>& value)
	{
		const Json* json = find(key);
		if (!json)
			return;
		if (json->is_array() && json->size() == 4 &&
			std::all_of(json->begin(), json->end(), std::mem_fn(&Json::is_number)))
			value = Rect{(*json)[0], (*json)[1], (*json)[2], (*json)[3]};
		else
			complain(key, "should be [x, y, width, height]");
	}
	void read(const std::string& key, Color& value)
	{
		if (const Json* json = find(key); json && !asColor(*json, value))
			complain(key, "should be a colour like \"#ffcc00\"");
	}
	void readScale(const std::string& key, Point& value)
	{
		if (const Json* json = find(key); json && !asScale(*json, value))
			complain(key, "should be a number or [x, y]");
	}
	void read(const std::string& key, std::vector<std::string>& value)
	{
		const Json* json = expect(key, &Json::is_array, "should be a list of texts");
		for (const Json& text : json ? *json : Json::array())
			if (text.is_string())
				value.push_back(text);
			else
				complain(key, "should hold texts only");
	}

	static bool asPoint(const Json& json, Point& value)
	{
		if (!json.is_array() || json.size() != 2 || !json[0].is_number() || !json[1].is_number())
			return false;
		value = {json[0].get<float>(), json[1].get<float>()};
		return true;
	}
	static bool asScale(const Json& json, Point& value)
	{
		if (!json.is_number())
			return asPoint(json, value);
		value = {json.get<float>(), json.get<float>()};
		return true;
	}
	static bool asColor(const Json& json, Color& value)
	{
		if (!json.is_string())
			return false;
		const std::string text = json;
		if (text.size() != 7 || text[0] != '#' ||
			text.find_first_not_of("0123456789abcdefABCDEF", 1) != std::string::npos)
			return false;
		const auto channel = [&](int from)
		{ return static_cast<std::uint8_t>(std::stoi(text.substr(from, 2), nullptr, 16)); };
		value = {channel(1), channel(3), channel(5)};
		return true;
	}

private:
	std::string whereIs(const std::string& key) const { return where_.empty() ? key : where_ + "/" + key; }

	const Json* expect(const std::string& key, bool (Json::*kind)() const noexcept, const char* complaint)
	{
		const Json* json = find(key);
		if (!json || (json->*kind)())
			return json;
		complain(key, complaint);
		return nullptr;
	}

	const Json& object_;
	const std::string where_;
	std::vector<std::string>& problems_;
	std::set<std::string> asked_;
};

template <class T, std::size_t count>
T oneOf(Fields& fields, const std::string& key, const std::array<std::pair<const char*, T>, count>& choices,
	T otherwise)
{
	std::string word;
	fields.read(key, word);
	if (word.empty())
		return otherwise;
	for (const auto& [name, value] : choices)
		if (word == name)
			return value;
	fields.complain(key, "is \"" + word + "\", which is not known here");
	return otherwise;
}

using Kind = NodePlan::Kind;
constexpr std::array<std::pair<const char*, Kind>, 13> kinds{{{"node", Kind::node},
	{"picture", Kind::picture}, {"text", Kind::text}, {"button", Kind::button}, {"menu", Kind::menu},
	{"colour", Kind::colour}, {"clip", Kind::clip}, {"list", Kind::list}, {"bar", Kind::bar},
	{"field", Kind::field}, {"burst", Kind::burst}, {"map", Kind::map}, {"layout", Kind::layout}}};

bool holdsOthers(Kind kind)
{
	return kind == Kind::node || kind == Kind::menu || kind == Kind::clip || kind == Kind::list ||
		kind == Kind::burst || kind == Kind::layout;
}

using Ease = Timelines::Ease;
constexpr std::array<std::pair<const char*, Ease>, 6> eases{{{"inout", Ease::in_out}, {"in", Ease::in},
	{"out", Ease::out}, {"over", Ease::over}, {"line", Ease::line}, {"jump", Ease::jump}}};

using Change = Timelines::Change;
constexpr std::array<std::pair<const char*, Change>, 8> changes{{{"at", Change::place}, {"by", Change::way},
	{"scale", Change::scale}, {"turn", Change::turn}, {"opacity", Change::opacity}, {"color", Change::color},
	{"art", Change::art}, {"visible", Change::visible}}};

void readFrame(Fields& fields, const std::string& key, std::string& frame, LayoutNames& names)
{
	fields.read(key, frame);
	if (!frame.empty())
		names.frames.push_back(frame);
}

void readWords(Fields& fields, const std::string& key, NodePlan::Words& words, LayoutNames& names)
{
	const Json* json = fields.find(key);
	if (!json)
		return;
	if (json->is_number_integer())
		names.texts.push_back(words.number = json->get<int>());
	else
		fields.read(key, words.letters);
}

void readLetters(Fields& fields, NodePlan& plan)
{
	fields.read("letters", plan.letters.size);
	bool thin = false;
	fields.read("thin", thin);
	plan.letters.bold = !thin;
	if (const Json* outline = fields.find("outline"))
	{
		const bool is_right = outline->is_array() && outline->size() == 2 && (*outline)[0].is_number() &&
			Fields::asColor((*outline)[1], plan.letters.outline_color);
		if (is_right)
			plan.letters.outline = (*outline)[0].get<float>();
		else
			fields.complain("outline", "should be [width, \"#rrggbb\"]");
	}
}

void readRoom(Fields& fields, TextRoom& room)
{
	Point box;
	fields.read("max", box.x);
	fields.read("box", box);
	room = {box.x, box.y};
	fields.read("smallest", room.smallest);
	if (room.smallest > 0 && room.width <= 0)
		fields.complain("smallest", "needs \"max\" or \"box\"");
}

void readList(Fields& fields, NodePlan& plan, LayoutNames& names)
{
	fields.read("row", plan.row);
	fields.read("step", plan.row_length);
	fields.read("sideways", plan.sideways);
	if (plan.row.empty() || plan.row_length <= 0 || !plan.size)
		return fields.complain("", "is a list, and needs \"size\", \"row\" and \"step\"");
	names.layouts.push_back(plan.row);
}

void readBurst(Fields& outer, BurstStyle& style, LayoutNames& names)
{
	const Json* json = outer.find("burst");
	if (!json)
		return outer.complain("burst", "is missing");
	Fields fields = outer.inner("burst", *json);
	fields.read("frames", style.frames);
	names.frames.insert(names.frames.end(), style.frames.begin(), style.frames.end());
	fields.read("count", style.count);
	fields.read("seconds", style.seconds);
	fields.read("speed", style.speed);
	fields.read("speed_spread", style.speed_spread);
	fields.read("direction", style.direction);
	fields.read("spread", style.spread);
	fields.read("gravity", style.gravity);
	fields.read("start_scale", style.start_scale);
	fields.read("end_scale", style.end_scale);
	fields.read("spin", style.spin);
	fields.read("area", style.area);
	fields.read("stream", style.stream);
	fields.read("light", style.light);
}

std::shared_ptr<const LayoutPlan> planWith(std::string_view name, const Json& changed);

void readKind(Fields& fields, NodePlan& plan, LayoutNames& names)
{
	switch (plan.kind)
	{
	case Kind::node:
	case Kind::menu:
	case Kind::colour:
	case Kind::clip:
		break;
	case Kind::picture:
		readFrame(fields, "art", plan.art, names);
		fields.read("corner", plan.corner);
		fields.read("light", plan.light);
		fields.read("flip", plan.flip);
		fields.read("cut", plan.cut);
		break;
	case Kind::list:
		readList(fields, plan, names);
		break;
	case Kind::text:
		readWords(fields, "text", plan.words, names);
		readLetters(fields, plan);
		fields.read("wrap", plan.letters.wrap_width);
		fields.read("gap", plan.letters.line_gap);
		readRoom(fields, plan.room);
		plan.align = oneOf<int, 3>(fields, "align", {{{"left", -1}, {"middle", 0}, {"right", 1}}}, 0);
		break;
	case Kind::button:
		readFrame(fields, "art", plan.art, names);
		readFrame(fields, "pressed", plan.pressed, names);
		readFrame(fields, "disabled", plan.disabled, names);
		fields.read("corner", plan.corner);
		fields.read("handler", plan.handler);
		fields.read("disabled_at_first", plan.off_at_first);
		if (!plan.handler.empty())
			names.handlers.push_back(plan.handler);
		break;
	case Kind::bar:
		readFrame(fields, "art", plan.art, names);
		fields.read("percent", plan.percent);
		break;
	case Kind::field:
		readWords(fields, "placeholder", plan.words, names);
		readLetters(fields, plan);
		fields.read("limit", plan.limit);
		fields.read("secret", plan.secret);
		fields.read("digits", plan.digits);
		break;
	case Kind::burst:
		readBurst(fields, plan.burst, names);
		break;
	case Kind::map:
		fields.read("map", plan.map);
		names.maps.push_back(plan.map);
		break;
	case Kind::layout:
	{
		std::string nested;
		fields.read("layout", nested);
		fields.read("play", plan.play);
		const Json* changed = fields.find("set");
		names.layouts.push_back(nested);
		plan.layout = planWith(nested, changed ? *changed : Json());
		if (!plan.layout)
			fields.complain("layout", "\"" + nested + "\" is not there, or holds this one");
		else if (changed) // unchanged, it is a layout of its own, and complained about there
			for (const std::string& problem : plan.layout->names.problems)
				fields.complain("set", "\"" + nested + "\": " + problem);
		break;
	}
	}
}

std::vector<NodePlan> readNodes(Fields& outer, const std::string& key, LayoutNames& names);

NodePlan readNode(Fields& fields, LayoutNames& names)
{
	NodePlan plan;
	plan.kind = oneOf(fields, "kind", kinds, Kind::node);
	fields.read("tag", plan.tag);
	fields.read("name", plan.name);
	fields.read("at", plan.at);
	plan.placed = fields.find("at") || holdsOthers(plan.kind);
	fields.readScale("scale", plan.scale);
	fields.read("turn", plan.turn);
	plan.anchor = holdsOthers(plan.kind) ? Point{} : Point{0.5f, 0.5f};
	fields.read("anchor", plan.anchor);
	fields.read("size", plan.size);
	fields.read("z", plan.z);
	fields.read("color", plan.color);
	fields.read("opacity", plan.opacity);
	fields.read("hidden", plan.hidden);
	fields.read("solid", plan.solid);
	if (!plan.name.empty())
		names.members.push_back(plan.name);
	readKind(fields, plan, names);
	plan.children = readNodes(fields, "children", names);
	return plan;
}

// Each repeated node stands one `step` further than the one before, and has the next tag.
std::vector<NodePlan> readNodes(Fields& outer, const std::string& key, LayoutNames& names)
{
	std::vector<NodePlan> plans;
	const Json* list = outer.find(key);
	if (!list)
		return plans;
	if (!list->is_array())
	{
		outer.complain(key, "should be a list of nodes");
		return plans;
	}
	for (std::size_t i = 0; i < list->size(); ++i)
	{
		Fields fields = outer.inner(key + "/" + std::to_string(i + 1), (*list)[i]);
		NodePlan plan = readNode(fields, names);
		int count = 1;
		Point step;
		if (const Json* repeat = fields.find("repeat"))
		{
			Fields repeated = fields.inner("repeat", *repeat);
			repeated.read("count", count);
			repeated.read("step", step);
			if (count < 0 || count > most_repeats)
				repeated.complain("count", "is out of reach");
			count = std::clamp(count, 0, most_repeats);
		}
		if (plan.tag == no_tag)
			plan.tag = static_cast<int>(plans.size()) + 1;
		for (int n = 0; n < count; ++n)
		{
			plans.push_back(plan);
			plan.at += step;
			++plan.tag;
		}
	}
	return plans;
}

// --- timelines ---

bool readLook(const Json& json, Change change, Timelines::Look& look)
{
	Point point;
	Color color;
	switch (change)
	{
	case Change::place:
	case Change::way:
	case Change::scale:
		if (!(change == Change::scale ? Fields::asScale(json, point) : Fields::asPoint(json, point)))
			return false;
		look.x = point.x;
		look.y = point.y;
		return true;
	case Change::turn:
	case Change::opacity:
		if (json.is_number())
			look.x = json.get<float>();
		return json.is_number();
	case Change::color:
		if (!Fields::asColor(json, color))
			return false;
		look = {float(color.red), float(color.green), float(color.blue), {}};
		return true;
	case Change::art:
		if (json.is_string())
			look.art = json.get<std::string>();
		return json.is_string();
	case Change::visible:
		if (json.is_boolean())
			look.x = json.get<bool>() ? 1 : 0;
		return json.is_boolean();
	}
	return false;
}

void readTrack(Fields& fields, const std::string& key, Timelines::Track& track, LayoutNames& names)
{
	const Json* list = fields.find(key);
	if (!list)
		return;
	for (std::size_t i = 0; i < list->size(); ++i)
	{
		const Json entry = list->is_array() ? (*list)[i] : Json();
		const std::string where = key + "/" + std::to_string(i + 1);
		Timelines::Key read;
		if (!entry.is_array() || entry.size() < 2 || entry.size() > 3 || !entry[0].is_number() ||
			!readLook(entry[1], track.change, read.look))
		{
			fields.complain(where, "should be [time, value] or [time, value, \"ease\"]");
			continue;
		}
		read.time = entry[0].get<float>();
		if (entry.size() == 3)
		{
			const auto ease = std::find_if(
				eases.begin(), eases.end(), [&](const auto& choice) { return entry[2] == choice.first; });
			if (ease == eases.end())
				fields.complain(where, "has an ease that is not known");
			else
				read.ease = ease->second;
		}
		if (track.change == Change::art)
			names.frames.push_back(read.look.art);
		track.keys.push_back(std::move(read));
	}
	std::stable_sort(
		track.keys.begin(), track.keys.end(), [](const auto& a, const auto& b) { return a.time < b.time; });
}

void readCues(Fields& fields, const std::string& key, Timelines::Cue::Kind kind,
	Timelines::Timeline& timeline, LayoutNames& names)
{
	const bool plays = kind == Timelines::Cue::Kind::play;
	const Json* list = fields.find(key);
	for (std::size_t i = 0; list && i < list->size(); ++i)
	{
		const Json entry = list->is_array() ? (*list)[i] : Json();
		const std::size_t parts = plays ? 3 : 2;
		if (!entry.is_array() || entry.size() != parts || !entry[0].is_number() || !entry[1].is_string() ||
			!entry[parts - 1].is_string())
		{
			fields.complain(key + "/" + std::to_string(i + 1),
				plays ? "should be [time, \"member\", \"timeline\"]" : "should be [time, \"name\"]");
			continue;
		}
		const std::string name = entry[parts - 1];
		timeline.cues.push_back(
			{entry[0].get<float>(), kind, name, plays ? entry[1].get<std::string>() : ""});
		if (kind == Timelines::Cue::Kind::sound)
			names.sounds.push_back(name);
		if (kind == Timelines::Cue::Kind::key)
			names.keys.push_back(name);
	}
}

// Does this target name a node?
bool isThere(const NodePlan& root, const std::string& target)
{
	if (!isPathOfTags(target))
	{
		for (const NodePlan& child : root.children)
			if (child.name == target || isThere(child, target))
				return true;
		return root.layout && isThere(root.layout->root, target);
	}
	const std::size_t slash = target.find('/');
	const std::string tag = target.substr(0, slash);
	for (const std::vector<NodePlan>* list :
		{&root.children, root.layout ? &root.layout->root.children : nullptr})
		for (std::size_t i = 0; list && i < list->size(); ++i)
			if (std::to_string((*list)[i].tag) == tag)
				return slash == std::string::npos || isThere((*list)[i], target.substr(slash + 1));
	return false;
}

Timelines::Timeline readTimeline(
	Fields& fields, Timelines::Book& book, const NodePlan& root, LayoutNames& names)
{
	Timelines::Timeline timeline;
	fields.read("length", timeline.length);
	fields.read("loop", timeline.loop);
	if (!(timeline.length >= 0))
	{
		fields.complain("length", "should not be below 0");
		timeline.length = 0;
	}
	if (const Json* moves = fields.find("moves"))
	{
		Fields targets = fields.inner("moves", *moves);
		for (const auto& [target, tracks] : recordIn(*moves).items())
		{
			if (!isThere(root, target))
				targets.complain(target, "is no member and no way of tags");
			const auto known = std::find(book.targets.begin(), book.targets.end(), target);
			const int index = static_cast<int>(known - book.targets.begin());
			if (known == book.targets.end())
				book.targets.push_back(target);
			Fields values = targets.inner(target, tracks);
			for (const auto& [name, change] : changes)
			{
				Timelines::Track track{index, change, {}};
				readTrack(values, name, track, names);
				if (!track.keys.empty())
					timeline.tracks.push_back(std::move(track));
			}
		}
	}
	readCues(fields, "sounds", Timelines::Cue::Kind::sound, timeline, names);
	readCues(fields, "calls", Timelines::Cue::Kind::key, timeline, names);
	readCues(fields, "play", Timelines::Cue::Kind::play, timeline, names);
	std::stable_sort(timeline.cues.begin(), timeline.cues.end(),
		[](const auto& a, const auto& b) { return a.time < b.time; });
	return timeline;
}

// --- whole layouts ---

std::map<std::string, std::string, std::less<>> defined; // by tests
std::map<std::string, std::shared_ptr<const LayoutPlan>, std::less<>> plans;
std::set<std::string> being_read;

std::optional<std::string> contentOf(const std::string& name)
{
	if (const auto found = defined.find(name); found != defined.end())
		return found->second;
	if (name.empty() || name.find("..") != std::string::npos || name.front() == '/')
		return {};
	return readFile(folder() / (name + std::string(ending)));
}

// Writes the fields that differ into the named node of a layout.
bool changeMember(Json& node, const std::string& member, const Json& fields)
{
	for (const char* list : {"nodes", "children"})
		if (node.is_object() && node.contains(list) && node[list].is_array())
			for (Json& child : node[list])
			{
				if (child.is_object() && child.value("name", Json()) == member)
				{
					child.update(fields);
					return true;
				}
				if (changeMember(child, member, fields))
					return true;
			}
	return false;
}

// The same layout in other colours has no members itself: it passes the change on.
bool changeThrough(Json& layout, const std::string& member, const Json& fields)
{
	if (!layout.is_object() || layout.value("kind", Json()) != "layout")
		return false;
	layout["set"][member].update(fields);
	return true;
}

Json parsed(const std::string& content, std::vector<std::string>& problems)
{
	try
	{
		return Json::parse(content, nullptr, true, true);
	}
	catch (const Json::exception& wrong)
	{
		problems.push_back(wrong.what());
		return Json::object();
	}
}

void readWhole(const Json& json, LayoutPlan& plan, Timelines::Book& book)
{
	Fields fields(json, "", plan.names.problems);
	fields.find("about"); // a known field, but only people read it
	plan.root = readNode(fields, plan.names);
	std::vector<NodePlan> nodes = readNodes(fields, "nodes", plan.names);
	std::move(nodes.begin(), nodes.end(), std::back_inserter(plan.root.children));
	const Json* timelines = fields.find("timelines");
	if (!timelines)
		return;
	Fields named = fields.inner("timelines", *timelines);
	for (const auto& [title, content] : recordIn(*timelines).items())
	{
		Fields one = named.inner(title, content);
		Timelines::Timeline timeline = readTimeline(one, book, plan.root, plan.names);
		timeline.name = title;
		plan.names.timelines.push_back(title);
		book.timelines.emplace(title, std::move(timeline));
	}
}

std::shared_ptr<const LayoutPlan> readPlan(
	const std::string& name, const std::string& content, const Json& changed)
{
	auto plan = std::make_shared<LayoutPlan>();
	auto book = std::make_shared<Timelines::Book>();
	book->layout = name;
	std::vector<std::string>& problems = plan->names.problems;
	Json json = parsed(content, problems);
	for (const auto& [member, fields] : recordIn(changed).items())
		if (!fields.is_object() ||
			(!changeMember(json, member, fields) && !changeThrough(json, member, fields)))
			problems.push_back("has no member \"" + member + "\" to set");
	readWhole(json, *plan, *book);
	for (const std::string& problem : problems)
		logerror("layout", name + ":", problem);
	const NodePlan& root = plan->root; // the same layout in other colours keeps its timelines
	const bool is_variant = root.kind == Kind::layout && root.layout && book->timelines.empty();
	plan->book = is_variant ? root.layout->book : std::move(book);
	return plan;
}

std::shared_ptr<const LayoutPlan> planWith(std::string_view name, const Json& changed)
{
	const std::string base = baseName(name);
	const std::string key = changed.is_object() ? base + " " + changed.dump() : base;
	if (const auto found = plans.find(key); found != plans.end())
		return found->second;
	const std::optional<std::string> content = contentOf(base);
	if (!content || !being_read.insert(base).second)
		return nullptr;
	std::shared_ptr<const LayoutPlan> plan = readPlan(base, *content, changed);
	being_read.erase(base);
	plans[key] = plan;
	return plan;
}
}

std::shared_ptr<const LayoutPlan> layoutPlan(std::string_view name)
{
	if (const auto found = plans.find(name); found != plans.end())
		return found->second;
	return planWith(name, Json());
}

LayoutNames layoutNames(std::string_view name)
{
	const std::shared_ptr<const LayoutPlan> plan = layoutPlan(name);
	if (plan)
		return plan->names;
	LayoutNames none;
	none.problems.push_back("is not there");
	return none;
}

bool layoutExists(std::string_view name)
{
	return layoutPlan(name) != nullptr;
}

std::vector<std::string> allLayouts()
{
	std::vector<std::string> names;
	std::error_code failure;
	for (const auto& entry : std::filesystem::recursive_directory_iterator(folder(), failure))
		if (entry.path().extension() == ending)
			names.push_back(baseName(std::filesystem::relative(entry.path(), folder()).generic_string()));
	std::sort(names.begin(), names.end());
	return names;
}

void defineLayout(const std::string& name, std::string_view json)
{
	defined[name] = json;
	plans.clear(); // others may hold it
}
