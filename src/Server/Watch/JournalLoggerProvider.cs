using Microsoft.AspNetCore.SignalR;
using Microsoft.Extensions.Logging;

namespace Kelthorn.Server;

/// <summary>
/// Forwards log entries from libraries to the <see cref="Journal"/>. Each entry is shortened to a single line that includes the innermost
/// exception.
/// </summary>
internal sealed class JournalLoggerProvider(Journal journal) : ILoggerProvider
{
    /// <summary>Maximum line length in characters.</summary>
    private const int MaxLength = 300;

    public ILogger CreateLogger(string categoryName) => new CategoryLogger(journal, categoryName);

    public void Dispose() { }

    private sealed class CategoryLogger(Journal journal, string category) : ILogger
    {
        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => true;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
        {
            if (exception is HubException) return;          // a refused call, already counted by CallBudget

            var cause = exception?.GetBaseException();
            string source = category[(category.LastIndexOf('.') + 1)..];
            string causeText = cause is null ? "" : $" {cause.GetType().Name}: {cause.Message}";
            string text = $"{source}: {formatter(state, exception)}{causeText}".ReplaceLineEndings(" ");
            if (text.Length > MaxLength) text = text[..MaxLength] + "…";
            journal.AddError(logLevel, $"{category} {eventId.Id} {cause?.GetType()}", text);
        }
    }
}
