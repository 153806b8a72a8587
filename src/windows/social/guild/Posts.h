#pragma once

#include "platform/base/Value.h"

class Guild;

namespace guild
{

enum Post { Member = 1, Elder = 2, Leader = 10 };
/// What the player can do to a member, numbered as in requests.
enum Change { Promote = 1, Demote = 2, HandOver = 3, Expel = 4 };

/// What a member may do to another one, and the badge for the other's post (0 = none).
struct Rights {
    bool may[4] = {true, true, true, true}; ///< indexed by Change - 1
    int badge = 0;
    bool operator==(const Rights&) const = default;
};
Rights rightsOver(int ownPost, int post);

/// The members and their rights, the applicants, and the terms for joining.
class Posts
{
public:
    explicit Posts(Guild& window) : _window(window) {}

    void start();
    void take(const Value& hall);
    void update(const Value& pushed);
    bool mayRun() const { return _currPost == Leader || _currPost == Elder; }
    void change(Change change);
    void manage();
    void leave();

private:
    void setPost(int post); ///< the player's own
    void showRights();
    void showLeader();
    void countMembers();
    void open(const Value& member);
    void send(Change change);
    void answer(const Value& applicant);
    void setTerms(int type, int level);
    void changeNote();

    Guild& _window;
    int _currPost = 0;
    int _currGuildType = 0; ///< who may join; the index in kTerms
    int _limitLv = 0;
    bool _expectsMembers = false; ///< the player has accepted an applicant, and has changed no member since
    Value _nowMember;
    Rights _rights;
};

} // namespace guild
