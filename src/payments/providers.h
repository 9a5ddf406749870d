// A purchase is started with a provider, and each provider tells in its own form how it has ended.
#pragma once

void loadPayments(); // the module: the entry points, and the desk that plays the providers
