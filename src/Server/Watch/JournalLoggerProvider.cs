using Microsoft.AspNetCore.SignalR;
using Microsoft.Extensions.Logging;

namespace Kelthorn.Server;

/// <summary>Hands on to the journal what the libraries have to say: one line with the innermost cause.</summary>
internal sealed class ServiceLog(Journal journal) : ILoggerProvider
{
    private const int MostLetters = 300;

    public ILogger CreateLogger(string categoryName) => new Category(journal, categoryName);

    public void Dispose() { }

    private sealed class Category(Journal journal, string name) : ILogger
    {
        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => true;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
        {
            // A refusal, which is counted as such.
            if (exception is HubException) return;
            var cause = exception?.GetBaseException();
            string text = $"{name[(name.LastIndexOf('.') + 1)..]}: {formatter(state, exception)}{(cause is null ? "" : $" {cause.GetType().Name}: {cause.Message}")}".ReplaceLineEndings(" ");
            journal.Add(logLevel, $"{name} {eventId.Id} {cause?.GetType()}", text.Length > MostLetters ? text[..MostLetters] + "…" : text);
        }
    }
}
