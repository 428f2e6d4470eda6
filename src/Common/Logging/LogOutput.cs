using System.Diagnostics.CodeAnalysis;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// Writes all log lines to the console and to log.txt. Starts a new file at every launch and when the current one becomes too large, and
/// keeps the previous ones as log.1.txt (the newest) to log.3.txt. Create this object first at start-up, or the earliest lines are lost.
/// </summary>
public sealed class LogOutput : IDisposable
{
    private const int MaxOldFiles = 3;
    private const long MaxFileBytes = 2 * 1024 * 1024;

    private readonly Lock writeLock = new();
    private readonly string folder;
    private readonly TextWriter console;
    private StreamWriter? file;

    /// <param name="folder">Folder for the log files. Created if it doesn't exist.</param>
    /// <param name="console">Writer that also receives every line. If null, standard error is used.</param>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "Developers start the game from a console")]
    public LogOutput(string folder, TextWriter? console = null)
    {
        this.folder = folder;
        this.console = console ?? Console.Error;
        OpenFile();
        GameLogger.LogMessageReceived += Write;
        Log.Received += WriteEngineLine;
    }

    /// <summary>Number of errors and exceptions logged so far.</summary>
    public int ErrorCount { get; private set; }

    public void Dispose()
    {
        GameLogger.LogMessageReceived -= Write;
        Log.Received -= WriteEngineLine;
        lock (writeLock) CloseFile();
    }

    private void WriteEngineLine(string text, string stack, LogLevel level) => Write("", stack == "" ? text : $"{text}\n{stack}", level);

    [SuppressMessage("ApiDesign", "RS0030", Justification = "Local time makes the lines comparable with the logs of other programs")]
    private void Write(string _, string line, LogLevel level)
    {
        // Platform callbacks and background tasks can log from other threads.
        lock (writeLock)
        {
            if (level is LogLevel.Error or LogLevel.Exception) ErrorCount++;
            string stamped = $"{DateTime.Now:HH:mm:ss.fff} {level,-9} {line}";
            WriteToConsole(stamped);

            if (file is null) return;
            try
            {
                file.WriteLine(stamped);
                if (file.BaseStream.Length > MaxFileBytes) OpenFile();
            }
            catch (IOException error) { StopWritingFile(error); }
        }
    }

    private void OpenFile()
    {
        CloseFile();
        try
        {
            Directory.CreateDirectory(folder);
            for (int number = MaxOldFiles; number > 0; number--)
                if (File.Exists(PathOf(number - 1))) File.Move(PathOf(number - 1), PathOf(number), overwrite: true);
            // Allows other programs to read the file while the game is running.
            file = new StreamWriter(new FileStream(PathOf(0), FileMode.Create, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete)) { AutoFlush = true };
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { StopWritingFile(error); }
    }

    /// <summary>Stops writing to the log file after an error, such as a full disk. The console still receives every line.</summary>
    private void StopWritingFile(Exception error)
    {
        file = null;
        WriteToConsole($"The log is no longer written to a file: {error.Message}");
    }

    private void CloseFile()
    {
        try { file?.Dispose(); }
        catch (IOException error) { WriteToConsole($"The log file may be incomplete: {error.Message}"); }
        file = null;
    }

    /// <summary>
    /// Writes a line to the console, if possible. The terminal may have been closed, or the output may go to a file on a full disk.
    /// </summary>
    private void WriteToConsole(string line)
    {
        try { console.WriteLine(line); }
        catch (IOException) { }
    }

    private string PathOf(int number) => Path.Combine(folder, number == 0 ? "log.txt" : $"log.{number}.txt");
}
