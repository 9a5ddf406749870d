// The screens of VIP membership: the offer, for 30 days or for good; the greeting for a member who comes to
// the map; and the notice that an apology waits in the mail.
#pragma once

void loadMembership();
