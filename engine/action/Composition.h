#pragma once

#include "engine/action/Action.h"

#include <initializer_list>
#include <vector>

// Actions made of others.
namespace engine {

class Delay : public TimedAction {
public:
    static Delay* create(float duration);

    void progress(float) override {}
    TimedAction* clone() const override;
    TimedAction* reverse() const override;

protected:
    using TimedAction::TimedAction;
};

// One after another. Stopping it never runs the rest.
class Sequence : public TimedAction {
public:
    static Sequence* create(std::initializer_list<TimedAction*> actions);
    static Sequence* create(const std::vector<TimedAction*>& actions);

    void start(Node* target) override;
    void progress(float fraction) override;
    void stop() override;
    TimedAction* clone() const override;
    TimedAction* reverse() const override;

protected:
    explicit Sequence(const std::vector<TimedAction*>& actions);

private:
    struct Part {
        Ref<TimedAction> action;
        double begin;
        double end;
    };
    std::vector<Part> parts_;
    // The last one that takes time: eases that swing beyond the end stretch it.
    std::size_t lastLong_ = 0;
    std::size_t current_ = 0;
    // Counts starts and stops, to notice them inside a part's progress.
    unsigned runs_ = 0;
};

// All at once.
class Parallel : public TimedAction {
public:
    static Parallel* create(std::initializer_list<TimedAction*> actions);
    static Parallel* create(const std::vector<TimedAction*>& actions);

    void start(Node* target) override;
    void progress(float fraction) override;
    void stop() override;
    TimedAction* clone() const override;
    TimedAction* reverse() const override;

protected:
    explicit Parallel(const std::vector<TimedAction*>& actions);

private:
    struct Part {
        Ref<TimedAction> action;
        bool running = false;
    };
    std::vector<Part> parts_;
    unsigned runs_ = 0;
};

// A turn of no length takes a frame.
class Repeat : public TimedAction {
public:
    static Repeat* create(TimedAction* action, int times);

    TimedAction* action() const { return action_.get(); }

    bool isDone() const override { return turn_ >= times_; }
    void start(Node* target) override;
    void step(float seconds) override;
    void progress(float fraction) override;
    void stop() override;
    TimedAction* clone() const override;
    TimedAction* reverse() const override;

protected:
    Repeat(TimedAction* action, int times);

private:
    void advanceTo(double turns);

    Ref<TimedAction> action_;
    int times_;
    int turn_ = 0;
    unsigned runs_ = 0;
};

class RepeatForever : public Action {
public:
    static RepeatForever* create(TimedAction* action);

    bool isDone() const override { return false; }
    void start(Node* target) override;
    void step(float seconds) override;
    void stop() override;
    RepeatForever* clone() const override;
    RepeatForever* reverse() const override;

protected:
    explicit RepeatForever(TimedAction* action);

private:
    // Repeats more often than anyone will see.
    Ref<Repeat> turns_;
};

}
