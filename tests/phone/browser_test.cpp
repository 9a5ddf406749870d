#include "phone/browser.h"

#include "core/files.h"
#include "phone/phone.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/stat.h>
#include <unistd.h>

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

// In place of `xdg-open` stands a script that tells what it was given.
TEST(BrowserTest, NoShellSeesTheAddress)
{
	namespace fs = std::filesystem;
	constexpr int patience = 20'000; // ms; over as soon as the program has spoken
	std::string folder = testing::TempDir() + "lotus_browser_XXXXXX";
	ASSERT_TRUE(mkdtemp(folder.data()));
	const std::string heard = folder + "/heard";
	ASSERT_EQ(mkfifo(heard.c_str(), 0600), 0);
	replaceFile(folder + "/xdg-open", "#!/bin/sh\nprintf '%s' \"$# $1\" > " + heard + "\n");
	fs::permissions(folder + "/xdg-open", fs::perms::owner_all);
	pollfd ear = {open(heard.c_str(), O_RDWR), POLLIN, 0};

	const std::string address = "https://example.org/?a='1'&b=$(x);\"y\"";
	const std::string path = std::getenv("PATH");
	setenv("PATH", folder.c_str(), 1);
	desktopBrowser(address);
	setenv("PATH", path.c_str(), 1);

	char told[100] = {};
	EXPECT_TRUE(poll(&ear, 1, patience) == 1 && read(ear.fd, told, sizeof(told) - 1) > 0);
	EXPECT_EQ(told, "1 " + address);
	close(ear.fd);
	fs::remove_all(folder);
}
