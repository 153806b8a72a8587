#include "kit/Ask.h"

#include "data/Format.h"
#include "data/Game.h"
#include "kestor/Kestor.h"
#include "platform/time/Clock.h"
#include "wire/ClientSocket.h"
#include "wire/DataSendPack.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

constexpr double kForgotten = 15000; ///< ms after which no answer is expected any more
constexpr Ms kPressed = 5s;
constexpr double kDimmed = 0.6;

namespace
{

struct Question {
    Weak<BaseUI> window;
    Value fields;
    Answer then;
    double askedAt;
    bool isSent; ///< or kept until the line stands again
    bool isLost = false;
    bool fillsView = false;
    bool once = false;
    Weak<Node> pressed;
};

} // namespace

using Queue = std::deque<Question>;

static std::unordered_map<int, Queue>& questions()
{
    static auto* all = new std::unordered_map<int, Queue>;
    return *all;
}
static Queue& questions(int code) { return questions()[code]; }

static Question& send(BaseUI* window, int code, std::vector<Value> fields, Answer then)
{
    bool isSent = Common::socketConn && Common::socketConn->isConnect();
    Value list = Value::list(std::move(fields));
    Question& question = questions(code).emplace_back(Question{window, list, std::move(then), Clock::now(), isSent});
    DataSendPack::SendList(code, list);
    return question;
}

void ask(BaseUI* window, int code, std::vector<Value> fields, Answer then)
{
    send(window, code, std::move(fields), std::move(then));
}

void askLatest(BaseUI* window, int code, std::vector<Value> fields, Answer then)
{
    dropAnswers(window, code);
    send(window, code, std::move(fields), std::move(then)).fillsView = true;
}

static void release(Question& question)
{
    question.once = false;
    if (question.pressed) question.pressed->setAlpha(1);
    question.pressed = nullptr;
}

bool askOnce(BaseUI* window, Node* pressed, int code, std::vector<Value> fields, Answer then)
{
    for (Question& earlier : questions(code)) {
        if (!earlier.once || !(earlier.window == window)) continue;
        if (Clock::now() - earlier.askedAt < kPressed.count()) return false;
        release(earlier);
    }
    Question& question = send(window, code, std::move(fields), std::move(then));
    question.once = true;
    question.pressed = pressed;
    if (!pressed) return true;
    pressed->setAlpha(kDimmed);
    after(pressed, kPressed, [pressed, code, at = question.askedAt] {
        for (Question& late : questions(code))
            if (late.pressed == pressed && late.askedAt == at) release(late);
    });
    return true;
}

void dropAnswers(BaseUI* window, int code)
{
    for (Question& question : questions(code))
        if (question.window == window) question.then = {};
}

/// The question that an answer belongs to.
static std::optional<Question> answered(int code)
{
    Queue& queue = questions(code);
    while (!queue.empty() && Clock::now() - queue.front().askedAt > kForgotten) {
        release(queue.front());
        queue.pop_front();
    }
    if (queue.empty()) return {};
    Question question = std::move(queue.front());
    queue.pop_front();
    release(question);
    return question;
}

bool takeAnswer(int code, const Value& body)
{
    auto question = answered(code);
    if (!question) return false;
    Ref<BaseUI> window = question->window.get();
    if (window && window->visible() && question->then) question->then(body);
    return true;
}

void skipAnswer(int code) { answered(code); }

// A line that broke ------------------------------------------------------------------------------------------

void lineBroke()
{
    for (auto& [code, queue] : questions())
        for (Question& question : queue) question.isLost = question.isSent;
}

void askAgain()
{
    for (auto& [code, queue] : questions()) {
        std::erase_if(queue, [](Question& question) {
            bool isOver = question.isLost && !(question.fillsView && question.window && question.then);
            if (isOver) release(question);
            return isOver;
        });
        // What was asked on the new line already is answered first.
        std::stable_partition(queue.begin(), queue.end(),
                              [](const Question& question) { return question.isSent && !question.isLost; });
        for (Question& question : queue) {
            if (question.isLost) DataSendPack::SendList(code, question.fields);
            question.isSent = true;
            question.isLost = false;
            question.askedAt = Clock::now();
        }
    }
}

void whenLineIsBack(Object* owner, std::function<void()> act)
{
    if (Kestor* main = Common::gameMain.get()) listen(main, Kestor::LINE_IS_BACK, owner, std::move(act));
}

void forgetQuestions()
{
    for (auto& [code, queue] : questions())
        for (; !queue.empty(); queue.pop_front()) release(queue.front());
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
