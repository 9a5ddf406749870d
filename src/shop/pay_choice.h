// In the publisher's edition the phone's side asks how a purchase is to be paid: by the phone bill, or a
// fifth cheaper by one of two apps. Paying does not close it.
#pragma once

void loadPayChoice();
