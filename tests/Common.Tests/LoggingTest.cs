/*
 * Checks how log messages are formatted, how tables and object dumps are rendered as text, and how
 * LogOutput copies messages to a console and to log files. GameLogger is static, so a handler or
 * LogOutput stays active until it is removed or disposed, and each test ends its own before it
 * finishes. The tests that write files use a random folder under the temp path and delete it in a
 * finally block, even when an assertion fails.
 */
using Kelthorn.Engine;

namespace Morvek.Common.Tests;

public sealed class LoggingTest
{
    private sealed class Saver : ICloudLogger;

    [Test]
    public void MessagesAreFormattedWithTheirChannel()
    {
        List<(string, string, LogLevel)> messages = [];
        void OnMessage(string prefix, string line, LogLevel level) => messages.Add((prefix, line, level));
        GameLogger.LogMessageReceived += OnMessage;

        GameLogger.Log("x", LogChannel.Service, LogLevel.Warning);
        GameLogger.LogFrom(new Saver(), "done", LogChannel.Cloud);
        // The expected text for this call has no "Saver::" in front, unlike the one for LogFrom,
        // which adds the type name of its sender.
        new Saver().LogCloudError("full");
        // The handler is removed before the last call, which therefore must not reach the list and
        // must not throw without a subscriber.
        GameLogger.LogMessageReceived -= OnMessage;
        GameLogger.LogError("nobody listens", LogChannel.Debug);

        Assert.That(messages, Is.EqualTo(new[]
        {
            ("", "morvek::$t:#Service# x", LogLevel.Warning),
            ("", "morvek::$t:#Cloud# Saver::done", LogLevel.Log),
            ("", "morvek::$t:#Cloud# full", LogLevel.Error),
        }));
    }

    [Test]
    public void TablesShowTheirRowsOrThatTheyAreEmpty()
    {
        Assert.That(new LogTableBuilder(["a"]).Build(), Is.EqualTo("---------------\n|Data empty|\n---------------\n"));
        var dump = ReflectionDumpHelper.Dump(new Pockets(), "");
        // The blank line before the closing quotes yields the final line break. ReplaceLineEndings
        // keeps the comparison independent of the line endings of the source file.
        Assert.That(GameLogger.FormatObjectDump(dump), Is.EqualTo("""
            Pockets
            --------------------
            | Fields | Values  |
            --------------------
            | Coins  | 3       |
            --------------------
            | Items  | key:1;  |
            --------------------

            """.ReplaceLineEndings("\n")));
    }

    private sealed class Pockets
    {
        public int Coins = 3;
        public Dictionary<string, int> Items = new() { ["key"] = 1 };
    }

    [Test]
    public void MessagesAndExceptionsAreWrittenToConsoleAndFile()
    {
        string folder = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        try
        {
            // Each run disposes its output at the end of the iteration, before the next one opens
            // the same folder. After five runs, log.txt holds run 5, log.3.txt holds run 2, and
            // run 1 is gone, which leaves four files.
            for (int run = 1; run <= 5; run++)
            {
                var console = new StringWriter();
                using var output = new LogOutput(folder, console);
                GameLogger.Log($"run {run}", LogChannel.Debug);
                Log.Exception(new InvalidOperationException("oh"), "place");
                Assert.That(output.ErrorCount, Is.EqualTo(1));
                Assert.That(console.ToString(), Does.Contain($"run {run}").And.Contains("place: oh"));
            }

            Assert.That(Directory.GetFiles(folder), Has.Length.EqualTo(4));
            Assert.That(File.ReadAllText(Path.Combine(folder, "log.txt")), Does.Contain("run 5").And.Contains("place: oh"));
            Assert.That(File.ReadAllText(Path.Combine(folder, "log.3.txt")), Does.Contain("run 2"));
        }
        finally { Directory.Delete(folder, recursive: true); }
    }

    [Test]
    public void TheGameContinuesIfTheConsoleFails()
    {
        string folder = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        try
        {
            // The output is disposed before the file is read. The exception from the console must
            // neither leave Log nor keep the line out of the file.
            using (new LogOutput(folder, new ClosedTerminal())) GameLogger.Log("still here", LogChannel.Debug);
            Assert.That(File.ReadAllText(Path.Combine(folder, "log.txt")), Does.Contain("still here"));
        }
        finally { Directory.Delete(folder, recursive: true); }
    }

    private sealed class ClosedTerminal : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("Input/output error");
    }
}
