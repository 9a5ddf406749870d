// One popup with all that layouts can do beyond pictures and buttons. With SAMPLER=docs/pictures/engine.png
// in the environment, this test takes the picture for docs/layouts.md.
#include "engine/scene/layout.h"
#include "engine/scene/list_view.h"
#include "engine/screen.h"
#include "engine/stage.h"
#include "runtime/ui/popup.h"

#include <array>
#include <cstdlib>

namespace
{
constexpr std::array names{"มะลิ", "ลูกเสือน้อยใจกล้า", "เจ้าหญิงช้างน้อยผู้พิทักษ์ดอกบัวแห่งลุ่มน้ำเจ้าพระยา", "Nok"};

constexpr const char* friends_layout = R"({"nodes": [
	{"kind": "layout", "layout": "Part_veil", "name": "veil"},
	{"name": "panel", "at": [0, -6], "children": [
		{"kind": "layout", "layout": "Part_panel_tall", "name": "frame"},
		{"kind": "picture", "art": "Panel_white", "at": [-66, 116], "size": [116, 86], "corner": 10},
		{"kind": "picture", "name": "photograph", "at": [-66, 116], "size": [104, 74]},
		{"kind": "text", "name": "story", "at": [0, 116], "anchor": [0, 0.5], "align": "left", "color": "#5b3a1e",
			"letters": 16, "box": [124, 84], "smallest": 11},
		{"kind": "list", "name": "friends", "at": [-126, -180], "size": [252, 248], "row": "Part_list_row", "step": 56}]}]})";

// Dark all over, but for the third row.
constexpr const char* mask_layout = R"({"nodes": [
	{"kind": "colour", "at": [-160, -50], "anchor": [0, 0], "size": [320, 290], "color": "#20140a", "opacity": 0.4},
	{"kind": "colour", "at": [-160, -240], "anchor": [0, 0], "size": [320, 134], "color": "#20140a", "opacity": 0.4},
	{"kind": "colour", "at": [-160, -106], "anchor": [0, 0], "size": [34, 56], "color": "#20140a", "opacity": 0.4,
		"repeat": {"count": 2, "step": [286, 0]}},
	{"kind": "picture", "art": "Hand", "at": [92, -104]}]})";

using SamplerTest = Stage;
}

TEST_F(SamplerTest, AListOfLongNamesUnderAMask)
{
	defineLayout("Friends", friends_layout);
	defineLayout("Mask", mask_layout);
	auto ground = std::make_shared<Sprite>("B21");
	ground->position = middle_of_screen;
	add(*scene)->addChild(ground);

	Popup popup, mask;
	popup.open("Friends");
	popup.setText("frame/title", "เพื่อนริมธาร");
	popup.setText("story",
		"รูปนี้ส่งมาจากเซิร์ฟเวอร์ของธารบัว เพื่อนของคุณเพิ่งพายเรือผ่านบึงบัวและภูเขาหินปูน "
		"แล้วแวะเก็บไอเทมที่ตลาดน้ำก่อนจะเดินทางต่อไปถึงประตูด่าน");
	EXPECT_TRUE(popup.member<Sprite>("photograph")->setFile("docs/pictures/level_beams.png"));
	ListView& list = *popup.member<ListView>("friends");
	int built = 0;
	const auto fill = [&](int index, Node& row)
	{
		++built;
		setText(row, "name", names[index % names.size()]);
		setText(row, "detail", "ด่าน " + std::to_string(300 - index));
		setPicture(row, "icon", "Head0" + std::to_string(index % 6 + 1));
	};
	list.showRows(200, fill,
		[&](int index, Node& row) { story += std::to_string(index) + "=" + std::to_string(row.tag); });
	frames(30);
	EXPECT_EQ(built, 5);
	EXPECT_TRUE(list.cellAt(2)->member<Label>("name")->shownText().ends_with("…"));
	EXPECT_LE(popup.member("story")->size.height, 84);

	const auto tapThirdRow = []
	{
		touchBegan(0, {160, 162});
		touchEnded(0, {160, 162});
	};
	tapThirdRow();
	mask.open("Mask");
	frames(1);
	tapThirdRow();
	EXPECT_EQ(story, "2=2");

	if (const char* file = std::getenv("SAMPLER"))
	{
		EXPECT_TRUE(takePicture(file));
	}
}
