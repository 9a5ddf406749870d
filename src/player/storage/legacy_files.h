// Older versions kept one file for each unit and account, and one for the slots of the accounts. They become
// rows of the database, once.
#pragma once

void ImportLegacyData(); // with the database open
