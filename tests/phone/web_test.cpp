// Pictures by https, from a web server that the test plays itself.
#include "core/clock.h"
#include "core/steps.h"
#include "own_folder.h"
#include "phone/link.h"
#include "phone/web.h"

#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>

#include <cstdio>

namespace
{
constexpr long day = 86'400;
const std::string picture(50'000, 'p'); // several records long

struct Certificate
{
	const char* name = "faces.example";
	long valid_for = day;
	bool trusted = true;
};

enum class Mischief // of somebody on the way
{
	none,
	cuts,
	alters
};

// The far end of the wire. What it says comes in pieces, a frame later.
class WebServer : public Wire
{
public:
	WebServer(SSL_CTX& rules, WireEvents events, std::string& heard, Mischief mischief)
		: session_(SSL_new(&rules)), events_(std::move(events)), heard_(heard), mischief_(mischief)
	{
		SSL_set_bio(session_, BIO_new(BIO_s_mem()), BIO_new(BIO_s_mem()));
		SSL_set_accept_state(session_);
		after(0, lifetime_, [this] { events_.answered(true); });
	}
	~WebServer() override { SSL_free(session_); }

	void send(std::string_view bytes) override
	{
		EXPECT_EQ(bytes.find("GET "), std::string_view::npos);
		BIO_write(SSL_get_rbio(session_), bytes.data(), static_cast<int>(bytes.size()));
		char piece[700];
		if (const int count = SSL_read(session_, piece, sizeof(piece)); count > 0)
		{
			heard_.append(piece, static_cast<std::size_t>(count));
			const std::string answer = "HTTP/1.0 200 OK\r\n\r\n" + picture;
			SSL_write(session_, answer.data(), static_cast<int>(answer.size()));
			SSL_shutdown(session_);
		}
		for (int count; (count = BIO_read(SSL_get_wbio(session_), piece, sizeof(piece))) > 0;)
			after(0, lifetime_, [this, said = std::string(piece, piece + count)] { passOn(said); });
	}

private:
	void passOn(std::string said)
	{
		passed_ += said.size();
		if (mischief_ == Mischief::none || passed_ < picture.size() / 2)
			return events_.received(said);
		said.front() ^= 1;
		mischief_ == Mischief::cuts ? events_.lost() : events_.received(said);
	}

	SSL* session_;
	WireEvents events_;
	std::string& heard_;
	Mischief mischief_;
	std::size_t passed_ = 0;
	Lifetime lifetime_;
};

class HttpsTest : public testing::Test
{
protected:
	HttpsTest()
	{
		setenv("SSL_CERT_DIR", authorities.c_str(), 1);
		dialWith(
			[this](const std::string&, std::int64_t port, WireEvents events)
			{
				EXPECT_EQ(port, 443);
				return std::make_unique<WebServer>(*rules, std::move(events), heard, mischief);
			});
	}
	~HttpsTest() override
	{
		dialWith({});
		unsetenv("SSL_CERT_DIR");
		SSL_CTX_free(rules);
		std::filesystem::remove_all(authorities);
	}

	// The certificate is self-signed. If it is trusted, the machine knows it as an authority.
	void serverShows(const Certificate& wish)
	{
		EVP_PKEY* key = EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519");
		X509* shown = X509_new();
		X509_NAME* name = X509_get_subject_name(shown);
		X509_NAME_add_entry_by_txt(
			name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>(wish.name), -1, -1, 0);
		X509_set_issuer_name(shown, name);
		X509_gmtime_adj(X509_getm_notBefore(shown), -2 * day);
		X509_gmtime_adj(X509_getm_notAfter(shown), wish.valid_for);
		X509_set_pubkey(shown, key);
		X509_sign(shown, key, nullptr);
		SSL_CTX_use_certificate(rules, shown);
		SSL_CTX_use_PrivateKey(rules, key);
		std::filesystem::remove_all(authorities);
		std::filesystem::create_directories(authorities);
		if (wish.trusted)
		{
			char file[16];
			std::snprintf(file, sizeof(file), "%08lx.0", X509_subject_name_hash(shown));
			BIO* out = BIO_new_file((authorities / file).c_str(), "w");
			PEM_write_bio_X509(out, shown);
			BIO_free(out);
		}
		X509_free(shown);
		EVP_PKEY_free(key);
	}

	WebAnswer fetch()
	{
		std::vector<WebAnswer> answers;
		askWeb({"https://faces.example/7.png"}, [&](const WebAnswer& answer) { answers.push_back(answer); });
		for (int frame = 0; frame < 20; ++frame)
		{
			advanceGameTime(frame_seconds);
			runDelayedSteps();
		}
		EXPECT_EQ(answers.size(), 1u);
		return answers.empty() ? WebAnswer() : answers.front();
	}

	const std::filesystem::path authorities = ownFolder("lotus_authorities");
	SSL_CTX* rules = SSL_CTX_new(TLS_server_method());
	std::string heard;
	Mischief mischief = Mischief::none;
};
}

TEST_F(HttpsTest, APictureComesWhole)
{
	serverShows({});
	EXPECT_TRUE(fetch() == picture);
	EXPECT_EQ(heard, "GET /7.png HTTP/1.0\r\nHost: faces.example\r\n\r\n");
}

TEST_F(HttpsTest, HalfAPictureIsNone)
{
	serverShows({});
	for (const Mischief on_the_way : {Mischief::cuts, Mischief::alters})
	{
		mischief = on_the_way;
		EXPECT_FALSE(fetch().has_value()) << static_cast<int>(on_the_way);
	}
}

TEST_F(HttpsTest, AServerThatCannotProveItsNameIsAskedNothing)
{
	for (const Certificate doubtful :
		{Certificate{.name = "other.example"}, {.valid_for = -day}, {.trusted = false}})
	{
		serverShows(doubtful);
		EXPECT_FALSE(fetch()) << doubtful.name << ' ' << doubtful.valid_for << ' ' << doubtful.trusted;
		EXPECT_EQ(heard, "");
	}
}
