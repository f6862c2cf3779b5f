#pragma once
// A task is a promise of one result. Whoever has to deliver it keeps a TaskSource, whoever waits gets the Task:
//
//   TaskSource<bool> answer;
//   ask([answer](bool yes) { answer.Complete(yes); });
//   ...
//   bool yes = co_await answer.GetTask();      // in a routine or in another task function
//
// Completing resumes the waiters inside the completing call. A source that dies without a result cancels its task, so
// nobody waits for ever. A function that returns Task<T> may itself co_await; it starts at once and outlives views.
// (Interface settled together with its implementation in Task.cpp; see the tests for every rule.)
