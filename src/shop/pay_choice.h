// In the publisher's edition the platform asks how a purchase is to be paid: by the phone bill, or a fifth
// cheaper by one of two apps. Paying does not close the popup. Nothing opens it today.
#pragma once

void loadPayChoice();
