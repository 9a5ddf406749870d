// The mailbox: requests to be friends, gifts and letters, and friends who ask for help at a gate. The server
// decides what an answer brings; the screen only marks the rows that it has taken.
#pragma once

void loadMailbox();
