#include "rules/protocol/login_record.h"

const Fields<LoginRecord>& LoginRecord::fields()
{
	static const Fields<LoginRecord> list = {
		{"type", &LoginRecord::type},
		{"device", &LoginRecord::device},
		{"device_check", &LoginRecord::device_check},
		{"time", &LoginRecord::time},
		{"version", &LoginRecord::version},
		{"unused_number", &LoginRecord::unused_number},
		{"kept_device", &LoginRecord::kept_device},
		{"kept_check", &LoginRecord::kept_check},
		{"social", &LoginRecord::social},
		{"takes_over", &LoginRecord::takes_over},
		{"is_social", &LoginRecord::is_social},
		{"kind_of_phone", &LoginRecord::kind_of_phone},
		{"unused_text", &LoginRecord::unused_text},
	};
	return list;
}
