// A toast: one line over the present screen that reports a result and is gone after a second.
// It blocks no touch.
#pragma once

#include "engine/scene/node.h"

#include <string>

enum class TipColor
{
	white,
	grey, // the usual one
	red,
	black
};
void showTip(const std::string& message, TipColor color = TipColor::white);
void showTip(int text_number); // the usual toast: one of the texts, in grey
void showNotOpenYet();         // for a button whose feature the game does not have

// For what must not be missed: stays for five seconds, or as long as its scene, or until the next such toast.
// None without a scene.
Handle<Node> showLastingTip(int text_number);

// The same on a node of one's own, or at another place.
void showTips(
	const std::string& message, Node* parent = nullptr, Point position = {}, Color color = {0, 0, 0});

void closeTip(); // takes the newest one off at once, before a picture of the screen is taken

// A speech bubble with its tip at this place. It points to the left with `keep_orientation`, else to the
// right. The caller adds it to a parent.
NodePtr CreateClickTip(bool keep_orientation, const std::string& words, Point position);
