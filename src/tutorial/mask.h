// The mask of a lesson: it darkens the whole screen and stops every touch but the taught one. It is a popup,
// above what is open and below what opens later. What a step is about is lifted onto it, and goes back to its
// place and depth when the step is over, however that comes about. What the step has added fades out where it
// stands, as the veil does after the last step, and takes no touch meanwhile.
#pragma once

#include "engine/scene/node.h"
#include "tutorial/steps.h"

#include <functional>

// Reuses the mask that lies on this screen. `touched` is called for every touch before the touch gate sees
// it; `left` when the screen under the mask is gone.
void layMask(std::function<void()> touched, std::function<void()> left);
void removeMask();
constexpr float mask_fades = 0.2f; // seconds
void dimMask(bool dim, float seconds = mask_fades);

// Softly, from however much is seen now. What fades out takes no touch.
void fadeIn(Node& shown);
void fadeOut(Node& shown);

// What is added here lies above the mask, in the screen's points, and goes with the step.
// None without a mask.
Node* guideRootLayer();
void removeAllGuidePieces(); // and puts back what is lifted, and shuts the gate; the mask stays

// --- The touch gate: lets the one taught touch through to the board.
void setTouchRect(TaughtMove move); // opens it
void disableTouchRect();
std::optional<TaughtMove> taughtMove();

// --- Lifting. A node goes on with all that it does, and its buttons work. Each gives its place on the mask.
Point liftNode(Node& node);
Point liftToPress(Node& node);                             // it swells and shrinks until the step ends
Point moveOutNodeRowCol(Cell cell);                        // the piece, with any layer that rides on it
std::optional<Point> moveOutBuffNode(Cell cell, int code); // all that is drawn of this layer
Point cellOnMask(Cell cell);
void sleepDuringStep(Node& node);              // it takes no touch
void whenStepEnds(std::function<void()> undo); // for what a step changes besides

// --- Currently unused: kept as part of the interface.
Point liftNode2(Node& node);        // a second node beside the first: the mask holds any number
void cutMaskHole(const Rect& hole); // the mask is dark around this rectangle only, for this step
void deletekAllNodes();             // what was lifted from the board does not go back: it goes with the step
