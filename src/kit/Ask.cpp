#include "kit/Ask.h"

#include "data/Format.h"
#include "data/Game.h"
#include "kestor/Kestor.h"
#include "kit/Boxes.h"
#include "platform/base/Log.h"
#include "platform/display/Screen.h"
#include "platform/time/Clock.h"
#include "wire/ClientSocket.h"
#include "wire/DataSendPack.h"

#include <algorithm>
#include <deque>
#include <map>
#include <set>

// Requests that wait for an answer.
// The server answers in order, so an answer belongs to the oldest open request with its code. A plain queue would do if
// it weren't for these cases:
//   - The connection breaks while requests, answers and pushes are in transit. `Question::line` tells what was sent on
//     which connection.
//   - The answer to a request from the old connection still comes, on the new one.
//   - A request is never answered. Until it times out, it gets the next answer with its code.
//   - The server refuses a payment only with a text, which doesn't say what it is about.
//   - A push has the code of an open request and is taken for its answer. The real answer then reaches the window as a
//     push.
//   - The server pushes the effect of a request before it answers, or doesn't answer. The player may press again at
//     once, so an answer goes to an open request first; nothing depends on which of the two it was meant for.
//   - Answers with different codes overtake each other. What a view requested before a payment may then arrive after
//     it, but show what was true before.
//   - During a fight or the gold run an overdue answer doesn't cause a reconnect, because the server may then end them.
//     A payment made there waits until the socket notices that the connection is dead.
// Messages that may get lost without harm (the player's position, a closed window) are sent with
// DataSendPack::SendData() instead.
// The code never guesses which request an answer was meant for. A view that may show something wrong or outdated is
// marked `isDoubtful` and read again.

constexpr double kSpinnerDelay = 500;    ///< ms; after this the player sees a spinner
constexpr double kAnswerTimeout = 15000; ///< ms until an unanswered request is given up
constexpr double kUnread = 5000;         ///< ms that buttons wait at most until their window shows anything
constexpr double kAfterText = 3000;      ///< ms that a button may still wait after a text that may be a refusal
constexpr double kDead = 35000;          ///< ms; by then the socket has noticed a dead connection
constexpr double kAsleep = 2000;         ///< ms; after a longer pause between two frames, the device has slept
constexpr double kAfterSleep = 5000;     ///< ms that an older request may still wait after the device has slept
constexpr double kDimmed = 0.6;

namespace
{

/// How a request is treated, in particular if it gets no answer.
struct Kind {
    bool isRepeated;       ///< sent again after a reconnect; otherwise it counts as lost
    double timeout;        ///< ms without an answer, on a working connection, until it counts as lost
    bool mayBeDone;        ///< the server may have carried it out all the same, so the window's views are read again
    bool isPerTap = false; ///< after the answer, the next tap on the pressed button counts, however soon it comes
    bool isAwaited = true; ///< otherwise it needs no answer: a message after the timeout shows that it was received
};
constexpr Kind kReads{.isRepeated = true, .timeout = kAnswerTimeout, .mayBeDone = false}; ///< ask, askView
constexpr Kind kPays{.isRepeated = false, .timeout = kAnswerTimeout, .mayBeDone = true};  ///< askOnce
constexpr Kind kPaysPerTap{.isRepeated = false, .timeout = kAnswerTimeout, .mayBeDone = true, .isPerTap = true};
constexpr Kind kSays{.isRepeated = false, .timeout = kDead, .mayBeDone = true, .isAwaited = false}; ///< say
constexpr Kind kTells{.isRepeated = true, .timeout = 2000, .mayBeDone = false, .isAwaited = false}; ///< tell

double lastMessageAt = 0; ///< when the server's last message arrived
double activeSince = 0;   ///< when the server could send again after a long silence, a reconnect or a sleep
double watchedAt = 0;     ///< when the requests were last watched, which happens in each frame

/// A part of a window, and the request that fills it.
struct View {
    Weak<BaseUI> window;
    Weak<Container> part;
    Code code;
    Value fields;
    Answer then;
    double unreadUntil = Clock::now() + kUnread; ///< until the first answer, the part shows nothing or something else
    bool isDoubtful = false;                     ///< it may show another request's answer, or something was lost since
    bool hasOldPrices = false; ///< it may have been read before the last payment, so its prices may be old
};

struct Question {
    const Kind* kind;
    Code code;
    Value fields;
    Weak<BaseUI> window = {};
    Answer then = {};
    Lost lost = {};
    Weak<Node> pressed = {};
    std::shared_ptr<View> view = {};

    enum { Sent, Broken, Kept } line = Sent; ///< Broken: sent on a connection that broke. Kept: not sent yet
    double askedAt = Clock::now();
    unsigned number = 0;            ///< among all messages to the server
    double timeout = kind->timeout; ///< shorter once a text may have refused it

    /// Ms without an answer. A long silence of the server doesn't count: its next message may be the answer.
    double waited() const { return Clock::now() - std::max(askedAt, activeSince); }
    bool asks(const BaseUI* asker, int asked) const { return code.asked == asked && window == asker; }
    bool hasEffect(int pushed) const { return std::ranges::find(code.effects, pushed) != code.effects.end(); }
    bool mayBeRepeated() const { return kind->isRepeated && (window || !kind->isAwaited); }
};

using Queue = std::deque<Question>;

} // namespace

/// The open requests, oldest first.
static Queue& open()
{
    static auto* all = new Queue;
    return *all;
}

/// The last request of each code that has ended with its effect. Its answer may still come.
static std::map<int, Question>& carriedOut()
{
    static auto* all = new std::map<int, Question>;
    return *all;
}

/// Codes of the requests that were lost with the last connection. Some servers still answer them on the new one.
static std::multiset<int>& lateAnswers()
{
    static auto* all = new std::multiset<int>;
    return *all;
}

static bool isOnline() { return Common::socketConn && Common::socketConn->isConnect(); }

static void send(Question question)
{
    if (!isOnline()) question.line = Question::Kept;
    DataSendPack::SendList(question.code.asked, question.fields);
    question.number = DataSendPack::sent;
    open().push_back(std::move(question));
}

void ask(BaseUI* window, Code code, std::vector<Value> fields, Answer then, Lost lost)
{
    send({&kReads, code, Value::list(std::move(fields)), window, std::move(then), std::move(lost)});
}

static bool showsOldPrices(const BaseUI* window);

static bool pay(const Kind& kind, BaseUI* window, Node* pressed, Code code, std::vector<Value> fields, Answer then,
                Lost lost)
{
    if (pressed && (isTooSoon(window) || showsOldPrices(window))) return false;
    Value list = Value::list(std::move(fields));
    for (const Question& earlier : open())
        if (earlier.kind == &kind && earlier.asks(window, code.asked) && earlier.fields.equals(list)) return false;
    send({&kind, code, list, window, std::move(then), std::move(lost), pressed});
    if (pressed) pressed->setAlpha(kDimmed);
    return true;
}

bool askOnce(BaseUI* window, Node* pressed, Code code, std::vector<Value> fields, Answer then, Lost lost)
{
    return pay(kPays, window, pressed, code, std::move(fields), std::move(then), std::move(lost));
}

bool askPerTap(BaseUI* window, Node* pressed, Code code, std::vector<Value> fields, Answer then, Lost lost)
{
    return pay(kPaysPerTap, window, pressed, code, std::move(fields), std::move(then), std::move(lost));
}

void say(BaseUI* window, Code code, std::vector<Value> fields, Lost lost)
{
    send({.kind = &kSays,
          .code = std::move(code),
          .fields = Value::list(std::move(fields)),
          .window = window,
          .lost = std::move(lost)});
}

bool awaitsAnswer(const BaseUI* window, std::initializer_list<int> codes)
{
    return std::ranges::any_of(open(), [=](const Question& question) {
        return std::ranges::any_of(codes, [&](int code) { return question.asks(window, code); });
    });
}

// Views ---------------------------------------------------------------------------------------------------------

using Views = std::vector<std::shared_ptr<View>>;

/// In the order of their first request, because a box of a window is about what the view below it shows.
static Views& views()
{
    static auto* all = new Views;
    return *all;
}

static void read(const std::shared_ptr<View>& view, Answer then)
{
    for (Question& question : open())
        if (question.view && question.view != view && question.view->part == view->part.get())
            question.window = nullptr;
    send({.kind = &kReads,
          .code = view->code,
          .fields = view->fields,
          .window = view->window,
          .then = std::move(then),
          .view = view});
}

void askView(BaseUI* window, Container* part, Code code, std::vector<Value> fields, Answer then)
{
    auto view = std::make_shared<View>(View{window, part, code, Value::list(std::move(fields)), then});
    auto known = std::ranges::find_if(views(), [=](const auto& other) { return other->part == part; });
    if (known == views().end()) {
        views().push_back(view);
    } else {
        bool isSame = (*known)->code.asked == code.asked && (*known)->fields.equals(view->fields);
        if (isSame) view->unreadUntil = (*known)->unreadUntil;
        view->hasOldPrices = (*known)->hasOldPrices; // the part still shows them
        *known = view;
    }
    // Whoever presses again while he waits gets the answer that is under way, or he would wait as long as he presses.
    // But if anything else was sent since, it may have changed what the part shows.
    Question* last = open().empty() ? nullptr : &open().back();
    if (last && last->number == DataSendPack::sent && last->view && last->view->part == part &&
        last->asks(window, code.asked) && last->fields.equals(view->fields)) {
        last->then = std::move(then);
        last->view = view;
        return;
    }
    read(view, std::move(then));
}

/// Whether the part and all its parents are visible and not fading out.
static bool isSeen(const Container* part)
{
    const Container* box = part;
    while (box && isOpen(box)) box = box->parent();
    return part && !box;
}

static bool showsOldPrices(const BaseUI* window)
{
    return std::ranges::any_of(views(), [=](const auto& view) {
        return view->hasOldPrices && view->window == window && isSeen(view->part.get());
    });
}

bool isTooSoon(const BaseUI* window)
{
    bool isUnread = std::ranges::any_of(views(), [=](const auto& view) {
        return view->unreadUntil > Clock::now() && view->window == window && isSeen(view->part.get());
    });
    pressesTooSoon += isUnread;
    return isUnread;
}

/// Reads doubtful views again. A box that the player closes before the answer arrives stays closed.
static void readDoubtful()
{
    std::erase_if(views(), [](const auto& view) { return !view->part || !view->window; });
    for (const auto& view : views()) {
        if (!view->isDoubtful || !isSeen(view->part.get())) continue;
        view->isDoubtful = false;
        read(view, [view = view.get()](const Value& body) {
            isSeen(view->part.get()) ? view->then(body) : void(view->isDoubtful = view->hasOldPrices = true);
        });
    }
}

void readViewsAgain()
{
    for (const auto& view : views()) view->isDoubtful = true;
}

void tell(Code code, std::vector<Value> fields)
{
    for (Question& earlier : open()) { // or they would be repeated after this one, and overwrite it
        if (earlier.kind != &kTells || earlier.line != Question::Broken || !isOnline()) continue;
        DataSendPack::SendList(earlier.code.asked, earlier.fields);
        earlier.line = Question::Sent;
        earlier.askedAt = Clock::now();
    }
    send({&kTells, code, Value::list(std::move(fields))});
}

void tell(BaseUI* window, Code code, std::vector<Value> fields)
{
    for (Question& question : open())
        if (question.view && question.window == window && isSeen(question.view->part.get())) question.window = nullptr;
    tell(std::move(code), std::move(fields));
}

void dropAnswers(BaseUI* window, int code)
{
    for (Question& question : open())
        if (question.asks(window, code)) question.window = nullptr;
}

void onReconnect(Object* owner, std::function<void()> act)
{
    if (Kestor* main = Common::gameMain.get()) listen(main, Kestor::LINE_IS_BACK, owner, std::move(act));
}

// The end of a request -----------------------------------------------------------------------------------------

static Question takeOut(Queue::iterator question)
{
    Question ended = std::move(*question);
    open().erase(question);
    if (Ref<Node> button = ended.pressed.get()) {
        button->setAlpha(1);
        if (!ended.kind->isPerTap) Screen::instance().ignoreRepeatedTaps(button);
    }
    if (ended.view) {
        ended.view->unreadUntil = 0;
        auto isRead = [&](const Question& other) { return other.view == ended.view; };
        if (std::ranges::none_of(open(), isRead)) ended.view->hasOldPrices = false;
    }
    return ended;
}

/// If the server may have carried out the lost request, all that its window shows becomes doubtful.
static void tellLost(const Question& question)
{
    Ref<BaseUI> window = question.window.get();
    if (!window) return;
    for (const auto& view : views())
        if (question.kind->mayBeDone && view->window == window.get()) view->isDoubtful = view->hasOldPrices = true;
    if (window->visible() && question.lost) guarded(question.lost);
}

/// A view that was requested before a payment, but answered after that was sent, may show what was true before it. So
/// it is read again, whichever of the two has ended first. Meanwhile the window takes no payment, except what players
/// do several times in a row: there the next tap always counts.
static void doubtOvertaken(const Question& ended)
{
    for (const Question& other : open()) {
        const auto& [first, second] = ended.number < other.number ? std::tie(ended, other) : std::tie(other, ended);
        if (!first.view || !second.kind->mayBeDone) continue;
        first.view->isDoubtful = true;
        first.view->hasOldPrices |= second.kind == &kPays;
    }
}

static std::optional<Question> answered(int code)
{
    std::optional<Question> question;
    auto found = std::ranges::find_if(open(), [code](const Question& question) {
        return (question.code.asked == code || question.hasEffect(code)) && question.line != Question::Broken;
    });
    if (found != open().end()) doubtOvertaken(question.emplace(takeOut(found)));

    std::erase_if(open(), [](const Question& other) {
        return !other.kind->isAwaited && other.line == Question::Sent && other.waited() > other.kind->timeout;
    });
    if (Clock::now() - lastMessageAt > kAnswerTimeout) activeSince = Clock::now();
    lastMessageAt = Clock::now();
    return question;
}

/// The window that sent the request has closed or moved on. If its own answer got lost, this one was meant for the next
/// request with the same code, so the views that wait for that code become doubtful.
static void doubt(int code)
{
    for (const auto& view : views())
        if (view->code.asked == code) view->isDoubtful = true;
}

/// The text may be a refusal. If it was about something else, the answer usually comes within this time. If not, the
/// window reads again what has become of the payment before a button pays. Nothing else keeps the player from paying
/// twice, so payments without a button aren't hurried, such as a revive.
static void hurryPayments()
{
    for (Question& question : open())
        if (question.pressed && question.line == Question::Sent && question.waited() > 0)
            question.timeout = std::min(question.timeout, question.waited() + kAfterText);
}

bool pendingRequests::take(int code, const Value& body)
{
    constexpr int kText = 20001;
    auto question = answered(code);
    if (code == kText) hurryPayments();
    if (!question)
        if (auto done = carriedOut().extract(code)) question = std::move(done.mapped());
    // One answer too many: the late one was taken for the answer to the next request.
    if (!question && lateAnswers().extract(code)) doubt(code);
    if (!question || !question->then) return false;
    Ref<BaseUI> window = question->window.get();
    if (!window) doubt(code);
    if (question->code.asked != code) {
        carriedOut().insert_or_assign(question->code.asked, std::move(*question));
        return false;
    }
    if (window && window->visible()) question->then(body);
    return true;
}

void pendingRequests::skip(int code)
{
    if (auto question = answered(code)) tellLost(*question);
}

bool pendingRequests::watch(bool mayReconnect)
{
    double now = Clock::now();
    if (now - std::exchange(watchedAt, now) > kAsleep)
        activeSince = std::max(activeSince, now - kAnswerTimeout + kAfterSleep);
    if (!isOnline()) return false;
    readDoubtful();
    bool isSpinnerDue = false;
    for (size_t i = 0; i < open().size(); ++i) {
        const Question& question = open()[i];
        if (!question.kind->isAwaited) continue;
        if (question.waited() > kSpinnerDelay && question.window && !question.pressed) isSpinnerDue = true;
        if (question.waited() < question.timeout) continue;
        if (lastMessageAt <= question.askedAt) { // the server has been silent since
            if (!question.window) continue;      // keep it, or its late answer would be taken for the next request's
            if (mayReconnect) {
                Common::socketConn->reConnet();
                return true;
            }
            if (question.kind->mayBeDone && question.waited() < kDead) continue;
        }
        tellLost(takeOut(open().begin() + long(i--)));
    }
    return isSpinnerDue;
}

// Reconnecting -------------------------------------------------------------------------------------------------

void pendingRequests::onNewConnection()
{
    for (Question& question : open())
        if (question.line == Question::Sent) question.line = Question::Broken;
    carriedOut().clear();
    lastMessageAt = activeSince = Clock::now();
}

void pendingRequests::resend(const std::function<void()>& sendKept)
{
    std::vector<Question> lost;
    lateAnswers().clear();
    for (const Question& question : open())
        if (question.line == Question::Broken) lateAnswers().insert(question.code.asked);
    std::ranges::stable_sort(open(), {}, &Question::line); // the order in which they reach the server
    for (size_t i = 0; i < open().size();) {
        Question& question = open()[i];
        if (question.line == Question::Broken && !question.mayBeRepeated()) {
            lost.push_back(takeOut(open().begin() + long(i)));
            continue;
        }
        if (std::exchange(question.line, Question::Sent) == Question::Broken)
            DataSendPack::SendList(question.code.asked, question.fields);
        ++i;
    }
    sendKept();
    activeSince = Clock::now();
    for (const Question& question : lost) tellLost(question);
    for (const auto& view : views()) // pushes may have been lost, too
        view->isDoubtful = std::ranges::none_of(open(), [&](const Question& other) { return other.view == view; });
}

void pendingRequests::forget()
{
    while (!open().empty()) takeOut(open().begin());
    carriedOut().clear();
    views().clear();
}

// Refusals ---------------------------------------------------------------------------------------------------

static void sayWhy(const std::string& name)
{
    constexpr const char* kNoReason = "操作失败，请稍后再试";
    std::string text = selectLanguage(name);
    if (Common::gameMain) Common::gameMain->alertMessage(text.empty() ? kNoReason : text);
}

bool refused(int code, const Value& status, Refuses which)
{
    int number = status.toInt();
    if (number == 0 || (number > 0 && which == Refuses::Below0)) return false;
    sayWhy(StatusTextKey(code, number));
    return true;
}

bool refused(const std::string& word, const Value& status)
{
    int number = status.toInt();
    if (number) sayWhy(word + std::to_string(std::abs(number)));
    return number;
}
