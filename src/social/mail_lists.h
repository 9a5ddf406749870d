// What the mailbox lists: a list for each tab. Rows are copies of the mails, so one that was answered stays
// in sight, with its mark, until the lists are loaded again.
#pragma once

#include "player/social/mails.h"

#include <memory>
#include <vector>

class Node;

enum class MailTab
{
	requests = 1, // to be friends
	gifts,        // energy, then letters
	gates         // friends who ask for help
};
constexpr MailTab mail_tabs[] = {MailTab::requests, MailTab::gifts, MailTab::gates};

using MailRows = std::vector<CommonMailData>;

struct MailLists
{
	using List = std::shared_ptr<MailRows>;

	List friendRequest = std::make_shared<MailRows>();
	List friendSystemGift = std::make_shared<MailRows>();
	List unlockMail = std::make_shared<MailRows>();
	List currTable = friendRequest; // what is on the screen; it outlasts a loading, until a tab is drawn
	MailTab tabIndex = MailTab::requests;

	void load();
	bool isUpToDate() const; // its unanswered rows match the player's unanswered mails
	const List& of(MailTab tab) const;
	std::int64_t pendingOn(MailTab tab) const;
	MailTab firstWithMail() const;

	CommonMailData* shownAt(int position) const; // from 1

	// An answer marks its row, also in a list that was loaded behind the one on the screen.
	using Mark = bool CommonMailData::*;
	int mark(std::int64_t mail, Mark answer) const; // its position on the screen; 0 when it is not there
	bool markThoseGone(Mark answer) const;          // false when the server has taken none
};

bool isPending(const CommonMailData& mail);

bool canBeReturned(const CommonMailData& mail); // a gift whose sender has had none from the player today

void drawMailRow(const Node& row, const CommonMailData& mail, int position); // fills a `Gui06.1`
