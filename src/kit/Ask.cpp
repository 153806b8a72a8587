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
#include <cmath>
#include <deque>

constexpr double kNoticed = 500;    ///< ms; whoever waits longer sees a wheel
constexpr double kJustNow = 1000;   ///< ms
constexpr double kForgotten = 8000; ///< ms; a question that is older may have been left out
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
constexpr Kind kReads{.isRepeated = true, .patience = 15000, .mayBeDone = false}; ///< ask, askView
constexpr Kind kPays{.isRepeated = false, .patience = 15000, .mayBeDone = true};  ///< askOnce
constexpr Kind kTells{.isRepeated = true, .patience = 2000, .mayBeDone = false};  ///< tell; not lost but heard, by then

/// What a part of a window shows.
struct View {
    Weak<BaseUI> window;
    Weak<Container> part;
    Code code;
    Value fields;
    Answer then;
    bool isDoubtful = false; ///< something was lost since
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
    bool isLineAlive = false; ///< something was heard since, or a new one stands
    bool isOvertaken = false; ///< what was asked later has its answer
    double repeatAt = INFINITY;

    double age() const { return Clock::now() - askedAt; }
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
        if (question.view && question.view->part == view->part.get()) question.window = nullptr;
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

/// Answers come in the order of the questions, however slow the line is. But a server may leave one without: it lets
/// the others pass once a later one was answered. After long it also does, if the next one was asked just now: on a
/// line that hangs no answer comes so soon.
static Queue::iterator answeredBy(int code)
{
    auto isMeant = [code](const Question& question) {
        return (question.code.asked == code || question.code.also == code) && question.line != Question::Broken;
    };
    auto find = [&](double oldest) {
        return std::ranges::find_if(open(), [&](const Question& question) {
            return isMeant(question) && !question.isOvertaken && question.age() < oldest;
        });
    };
    auto first = find(INFINITY), next = find(kForgotten);
    if (first == open().end()) return std::ranges::find_if(open(), isMeant);
    return next != open().end() && next->age() < kJustNow ? next : first;
}

static std::optional<Question> answered(int code)
{
    std::optional<Question> question;
    if (auto found = answeredBy(code); found != open().end()) {
        for (auto earlier = open().begin(); earlier != found; ++earlier) earlier->isOvertaken = true;
        question = takeOut(found);
    }
    std::erase_if(open(), [](const Question& other) {
        return other.kind == &kTells && other.line == Question::Sent && other.age() > kTells.patience;
    });
    for (Question& other : open())
        if (!std::exchange(other.isLineAlive, true) && other.age() > other.kind->patience)
            other.askedAt = Clock::now(); // after a long silence its answer may be the next word
    return question;
}

/// A part was asked for another thing since. If the server had left the first question out, this was the answer to the
/// last one, and nothing more comes in the time that lay between the two: then that is asked once more.
static void doubtLast(const Question& before)
{
    const Container* part = before.view ? before.view->part.get() : nullptr;
    for (Question& last : open())
        if (part && last.view && last.view->part == part && last.code.asked == before.code.asked)
            last.repeatAt = Clock::now() + last.askedAt - before.askedAt + kNoticed;
}

/// It was not left out after all: a push had passed for the answer to a later question. Whoever asked for the same
/// since may have taken the answer that was meant for this one, so what that shows is read again.
static void doubtShown(const Question& late)
{
    for (const auto& view : views())
        if (view->code.asked == late.code.asked && !view->fields.equals(late.fields)) view->isDoubtful = true;
}

static void repeatDoubted()
{
    for (size_t i = 0; i < open().size(); ++i) {
        Question& question = open()[i];
        if (!question.window || Clock::now() < question.repeatAt) continue;
        question.isOvertaken = true; // should its answer come after all, the new one takes it, and this the other
        read(question.view, question.then);
    }
}

bool questions::take(int code, const Value& body)
{
    auto question = answered(code);
    if (!question || !question->then) return false;
    if (question->isOvertaken) doubtShown(*question);
    Ref<BaseUI> window = question->window.get();
    if (!window) doubtLast(*question);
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
    repeatDoubted();
    bool isNoticed = false;
    for (size_t i = 0; i < open().size(); ++i) {
        const Question& question = open()[i];
        if (question.age() > kNoticed && question.window && !question.pressed) isNoticed = true;
        if (question.age() < question.kind->patience || question.kind == &kTells) continue;
        bool isSilent = question.window && !question.isLineAlive; // nothing at all was heard
        if (isSilent && mayRenewLine) {
            Common::socketConn->reConnet();
            return true;
        }
        if (isSilent && question.kind->mayBeDone && question.age() < kDead) continue;
        tellLost(takeOut(open().begin() + long(i--)));
    }
    return isNoticed;
}

// A line that broke --------------------------------------------------------------------------------------------

void questions::lineBroke()
{
    for (Question& question : open()) {
        if (question.line == Question::Sent) question.line = Question::Broken;
        question.askedAt = Clock::now();
        question.isLineAlive = true;
    }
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
        question.askedAt = Clock::now();
        question.isOvertaken = false;
        ++i;
    }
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
