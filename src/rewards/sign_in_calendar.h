// The calendar on which a player stamps the day, makes up for a missed one, and sees what the days to come
// will bring. It grants nothing: it asks, and shows what has come of it.
#pragma once

void loadSignInCalendar();
