// The part of the version check's record that speaks of a newer app. It is applied to `checkUpdateData` once
// its pictures are here. The database counts the runs that have seen a notice, since the server limits them.
#pragma once

#include "core/value.h"

void forgetVersionNotice();                     // the next record counts again
void VersionCheckCallback(const Value& record); // the record's field types have been checked
