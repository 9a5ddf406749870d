#include "phone/browser.h"

#include "phone/phone.h"

#include <gtest/gtest.h>

#include <vector>

TEST(BrowserTest, OnlyWebAddressesAreOpened)
{
	std::vector<std::string> opened;
	browseWith([&opened](const std::string& address) { opened.push_back(address); });
	const std::vector<std::string> good = {"https://example.org/?a=1&b=$(x);y", "http://example.org"};
	for (const std::string& address : good)
		cCallURLNoKill(address);
	for (const char* address : {"", "file:///etc/passwd", "/bin/sh", "--help", "javascript:alert(1)",
			 " https://example.org", "https://example.org --new-window", "https://example.org\nfile:///"})
		cCallURLNoKill(address);
	browseWith({});
	EXPECT_EQ(opened, good);
}
