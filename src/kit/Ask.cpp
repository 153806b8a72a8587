#include "kit/Ask.h"

#include "data/Format.h"
#include "data/Game.h"
#include "kestor/Kestor.h"
#include "kit/Boxes.h"
#include "platform/base/Log.h"
#include "platform/time/Clock.h"
#include "wire/ClientSocket.h"
#include "wire/DataSendPack.h"

#include <algorithm>
#include <deque>

// The server answers in order: an answer belongs to the oldest question of its number. A queue would do, but for what
// happens besides:
//   - A line breaks, with questions, answers and pushes under way. `line` tells what was asked over which.
//   - A question gets no answer. The next one of its number comes to it instead, until it is given up.
//   - A push has the number of a question and passes for its answer. That one then reaches the window as a push.
//   - In a fight or a run no new line is taken by itself, for the server may end them with it: who pays there waits
//     until the socket has noticed a dead one.
// What may get lost without harm (where one stands, that a window closes) isn't asked: DataSendPack::SendData().
// Nobody guesses for whom an answer was meant. Where a window may show something else than what is so, that view
// `isDoubtful`, and is read again.

constexpr double kNoticed = 500;    ///< ms; whoever waits longer sees a wheel
constexpr double kPatience = 15000; ///< ms
constexpr double kDead = 35000;     ///< ms; by then the socket has noticed a line that is
constexpr double kDimmed = 0.6;

namespace
{

/// What becomes of a question that has no answer.
struct Kind {
    bool isRepeated; ///< on the next line when its own one broke; otherwise it is lost then
    double patience; ///< ms; on a line that stands it is lost after that
    bool mayBeDone;  ///< though lost: what its window shows is read again
};
constexpr Kind kReads{.isRepeated = true, .patience = kPatience, .mayBeDone = false}; ///< ask, askView
constexpr Kind kPays{.isRepeated = false, .patience = kPatience, .mayBeDone = true};  ///< askOnce
constexpr Kind kTells{.isRepeated = true, .patience = 2000, .mayBeDone = false}; ///< tell; not lost but heard, by then

double heardAt = 0;     ///< when the line has said something for the last time
double speaksSince = 0; ///< when it began to, after a long silence or anew

/// What a part of a window shows.
struct View {
    Weak<BaseUI> window;
    Weak<Container> part;
    Code code;
    Value fields;
    Answer then;
    bool isDoubtful = false; ///< it may be another thing's, or something was lost since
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

    enum { Sent, Kept, Broken } line = Sent; ///< kept until a line stands; sent on one that broke
    double askedAt = Clock::now();

    /// Silence doesn't count: the next word may be the answer.
    double waited() const { return Clock::now() - std::max(askedAt, speaksSince); }
    bool asks(BaseUI* asker, int asked) const { return code.asked == asked && window == asker; }
    bool mayBeRepeated() const { return kind->isRepeated && (window || kind == &kTells); }
};

using Queue = std::deque<Question>;

} // namespace

/// The oldest first.
static Queue& open()
{
    static auto* all = new Queue;
    return *all;
}

static bool isOnline() { return Common::socketConn && Common::socketConn->isConnect(); }

static void send(Question question)
{
    if (!isOnline()) question.line = Question::Kept;
    DataSendPack::SendList(question.code.asked, question.fields);
    open().push_back(std::move(question));
}

void ask(BaseUI* window, Code code, std::vector<Value> fields, Answer then, Lost lost)
{
    send({&kReads, code, Value::list(std::move(fields)), window, std::move(then), std::move(lost)});
}

bool askOnce(BaseUI* window, Node* pressed, Code code, std::vector<Value> fields, Answer then, Lost lost)
{
    Value list = Value::list(std::move(fields));
    for (const Question& earlier : open())
        if (earlier.kind == &kPays && earlier.asks(window, code.asked) && earlier.fields.equals(list)) return false;
    send({&kPays, code, list, window, std::move(then), std::move(lost), pressed});
    if (pressed) pressed->setAlpha(kDimmed);
    return true;
}

// What shows ----------------------------------------------------------------------------------------------------

using Views = std::vector<std::shared_ptr<View>>;

/// In the order in which they were first asked for: the boxes of a window follow what they are about.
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
    if (known == views().end())
        views().push_back(view);
    else
        *known = view;
    read(view, std::move(then));
}

/// Neither hidden nor on its way out.
static bool isSeen(const Container* part)
{
    const Container* box = part;
    while (box && isOpen(box)) box = box->parent();
    return part && !box;
}

/// Whoever has closed a box meanwhile doesn't want it back.
static void readDoubtful()
{
    std::erase_if(views(), [](const auto& view) { return !view->part || !view->window; });
    for (const auto& view : views()) {
        if (!view->isDoubtful || !isSeen(view->part.get())) continue;
        view->isDoubtful = false;
        read(view, [view = view.get()](const Value& body) {
            isSeen(view->part.get()) ? view->then(body) : void(view->isDoubtful = true);
        });
    }
}

void tell(Code code, std::vector<Value> fields) { send({&kTells, code, Value::list(std::move(fields))}); }

void dropAnswers(BaseUI* window, int code)
{
    for (Question& question : open())
        if (question.asks(window, code)) question.window = nullptr;
}

void whenLineIsBack(Object* owner, std::function<void()> act)
{
    if (Kestor* main = Common::gameMain.get()) listen(main, Kestor::LINE_IS_BACK, owner, std::move(act));
}

// How it ends --------------------------------------------------------------------------------------------------

static Question takeOut(Queue::iterator question)
{
    Question ended = std::move(*question);
    open().erase(question);
    if (ended.pressed) ended.pressed->setAlpha(1);
    return ended;
}

/// What may have been paid all the same makes all doubtful that its window shows.
static void tellLost(const Question& question)
{
    Ref<BaseUI> window = question.window.get();
    if (!window) return;
    for (const auto& view : views())
        if (question.kind->mayBeDone && view->window == window.get()) view->isDoubtful = true;
    if (window->visible() && question.lost) guarded(question.lost);
}

static std::optional<Question> answered(int code)
{
    std::optional<Question> question;
    auto found = std::ranges::find_if(open(), [code](const Question& question) {
        return (question.code.asked == code || question.code.also == code) && question.line != Question::Broken;
    });
    if (found != open().end()) question = takeOut(found);

    std::erase_if(open(), [](const Question& other) {
        return other.kind == &kTells && other.line == Question::Sent && other.waited() > kTells.patience;
    });
    if (Clock::now() - heardAt > kPatience) speaksSince = Clock::now();
    heardAt = Clock::now();
    return question;
}

/// Whoever asked has gone, or wants to see something else. Had he been left without an answer, this was the next one's.
static void doubt(int code)
{
    for (const auto& view : views())
        if (view->code.asked == code) view->isDoubtful = true;
}

bool questions::take(int code, const Value& body)
{
    auto question = answered(code);
    if (!question || !question->then) return false;
    Ref<BaseUI> window = question->window.get();
    if (!window) doubt(code);
    if (window && window->visible()) question->then(body);
    return true;
}

void questions::skip(int code)
{
    if (auto question = answered(code)) tellLost(*question);
}

bool questions::watch(bool mayRenewLine)
{
    if (!isOnline()) return false;
    readDoubtful();
    bool isNoticed = false;
    for (size_t i = 0; i < open().size(); ++i) {
        const Question& question = open()[i];
        if (question.waited() > kNoticed && question.window && !question.pressed) isNoticed = true;
        if (question.waited() < question.kind->patience || question.kind == &kTells) continue;
        if (heardAt <= question.askedAt) {  // nothing at all since
            if (!question.window) continue; // its answer may still come, and isn't the next one's
            if (mayRenewLine) {
                Common::socketConn->reConnet();
                return true;
            }
            if (question.kind->mayBeDone && question.waited() < kDead) continue;
        }
        tellLost(takeOut(open().begin() + long(i--)));
    }
    return isNoticed;
}

// A line that broke --------------------------------------------------------------------------------------------

void questions::lineBroke()
{
    for (Question& question : open())
        if (question.line == Question::Sent) question.line = Question::Broken;
    heardAt = speaksSince = Clock::now();
}

void questions::askAgain()
{
    std::vector<Question> lost;
    std::ranges::stable_sort(open(), {}, &Question::line); // as they reach the server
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
    speaksSince = Clock::now();
    for (const Question& question : lost) tellLost(question);
    for (const auto& view : views()) // what was pushed meanwhile is lost, too
        view->isDoubtful = std::ranges::none_of(open(), [&](const Question& other) { return other.view == view; });
}

void questions::forget()
{
    while (!open().empty()) takeOut(open().begin());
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
