#pragma once

#include <optional>

// Keeps the answer to the last question, for those that take long and are asked in every frame.
template <class Question, class Answer>
class LastAnswer
{
public:
    template <class Find>
    const Answer& Get(const Question& question, Find find)
    {
        if (_question != question)
        {
            _answer = find();
            _question = question;
        }
        return _answer;
    }

private:
    std::optional<Question> _question;
    Answer _answer{};
};
