// A payment that the server holds as unused has never brought its gold: the device that paid lost its link,
// or has not come back. The player gets it on whichever device he plays next.
#pragma once

void watchUnclaimedPayments(); // from now on
