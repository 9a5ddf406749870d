// A won level or an achievement goes to friends as a picture card. The card is never on the screen: it is
// built for the picture alone.
#pragma once

#include <optional>

class Button;

void checkViewShareAction(Button& tapped, std::optional<int> achievement = {}); // none: the result
