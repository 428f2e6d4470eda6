using Microsoft.Extensions.Logging;

namespace Kelthorn.Server;

/// <summary>Hands on what the service has to say, an error with its cause.</summary>
internal sealed class ServiceLog(Action<LogLevel, string> write) : ILoggerProvider
{
    public ILogger CreateLogger(string categoryName) => new Category(write, categoryName);

    public void Dispose() { }

    private sealed class Category(Action<LogLevel, string> write, string name) : ILogger
    {
        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => true;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
        {
            write(logLevel, $"{name}: {formatter(state, exception)}{(exception is null ? "" : $" {exception}")}");
        }
    }
}
