#include "phone/secure_wire.h"

#include "core/lifetime.h"
#include "core/log.h"

#include <openssl/err.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

#include <array>
#include <utility>

namespace
{
using Session = std::unique_ptr<SSL, decltype(&SSL_free)>;
using Portion = std::array<char, 16 * 1024>;

// The session touches no socket: `SecureWire` hands it what comes in, and sends what it puts out. None on
// failure.
Session sessionWith(const std::string& host)
{
	const std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> rules(
		SSL_CTX_new(TLS_client_method()), SSL_CTX_free);
	// From a folder of authorities, only the one that is needed is read. To read all would hold up a frame.
	const bool has_rules = rules && SSL_CTX_set_default_verify_dir(rules.get()) &&
		SSL_CTX_set_min_proto_version(rules.get(), TLS1_2_VERSION);
	Session session(has_rules ? SSL_new(rules.get()) : nullptr, SSL_free);
	if (!session || !SSL_set1_host(session.get(), host.c_str()) ||
		!SSL_set_tlsext_host_name(session.get(), host.c_str()))
		return {nullptr, SSL_free};
	SSL_set_verify(session.get(), SSL_VERIFY_PEER, nullptr);
	SSL_set_bio(session.get(), BIO_new(BIO_s_mem()), BIO_new(BIO_s_mem()));
	SSL_set_connect_state(session.get());
	return session;
}

class SecureWire : public Wire
{
public:
	SecureWire(Session session, WireEvents events) : session_(std::move(session)), events_(std::move(events))
	{
	}

	bool dial(const std::string& host, std::int64_t port)
	{
		plain_ = dialServer(host, port,
			{.answered = [this](bool reached) { reached ? take({}) : end(); },
				.received = [this](std::string_view bytes) { take(bytes); },
				.lost = [this] { end(); }});
		return plain_ != nullptr;
	}

	void send(std::string_view bytes) override
	{
		if (stage_ != Stage::up)
			return;
		SSL_write(session_.get(), bytes.data(), static_cast<int>(bytes.size()));
		flush();
	}

	// Anybody on the way can end a connection; only the server can say that this was all.
	bool wasCutOff() const override { return !(SSL_get_shutdown(session_.get()) & SSL_RECEIVED_SHUTDOWN); }

private:
	enum class Stage
	{
		greeting,
		up,
		over
	};

	void take(std::string_view bytes)
	{
		if (stage_ == Stage::over)
			return;
		BIO_write(SSL_get_rbio(session_.get()), bytes.data(), static_cast<int>(bytes.size()));
		const auto [said, goes_on] = decipher();
		flush();
		// A callback may drop the wire.
		const Lifetime::Token wire = lifetime_.token();
		const WireEvents tell = events_;
		if (stage_ == Stage::greeting && SSL_is_init_finished(session_.get()))
		{
			stage_ = Stage::up;
			tell.answered(true);
		}
		if (!wire.expired() && !said.empty())
			tell.received(said);
		if (!wire.expired() && !goes_on)
			end();
	}

	// Also goes on with the greeting (TLS's handshake), as far as its bytes have come.
	std::pair<std::string, bool> decipher()
	{
		ERR_clear_error();
		std::string said;
		Portion portion;
		int count = 0;
		while ((count = SSL_read(session_.get(), portion.data(), portion.size())) > 0)
			said.append(portion.data(), static_cast<std::size_t>(count));
		return {said, SSL_get_error(session_.get(), count) == SSL_ERROR_WANT_READ};
	}

	void flush()
	{
		Portion portion;
		for (int count; (count = BIO_read(SSL_get_wbio(session_.get()), portion.data(), portion.size())) > 0;)
			plain_->send({portion.data(), static_cast<std::size_t>(count)});
	}

	void end()
	{
		const Stage was = std::exchange(stage_, Stage::over);
		if (const long doubt = SSL_get_verify_result(session_.get());
			was == Stage::greeting && doubt != X509_V_OK)
			logwarn("a web server is not trusted:", X509_verify_cert_error_string(doubt));
		const WireEvents tell = events_;
		if (was == Stage::greeting)
			tell.answered(false);
		else if (was == Stage::up)
			tell.lost();
	}

	Session session_;
	WireEvents events_;
	std::unique_ptr<Wire> plain_;
	Stage stage_ = Stage::greeting;
	Lifetime lifetime_;
};
}

std::unique_ptr<Wire> dialSecurely(const std::string& host, std::int64_t port, WireEvents events)
{
	Session session = host.empty() ? Session(nullptr, SSL_free) : sessionWith(host);
	if (!session)
		return nullptr;
	auto wire = std::make_unique<SecureWire>(std::move(session), std::move(events));
	return wire->dial(host, port) ? std::move(wire) : nullptr;
}
