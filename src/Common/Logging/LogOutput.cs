using System.Diagnostics.CodeAnalysis;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// Writes the game's lines, and errors that escaped from callbacks, to the console and to a file in the data folder. Make it before anything else, so that
/// nothing is lost. The file of this run is log.txt; earlier ones are log.1.txt (the last) to log.3.txt.
/// </summary>
public sealed class LogOutput : IDisposable
{
    private const int EarlierFiles = 3;
    private const long MaxFileBytes = 2 * 1024 * 1024;

    private readonly Lock writing = new();
    private readonly string folder;
    private readonly TextWriter console;
    private StreamWriter? file;

    /// <param name="folder">Made if it isn't there.</param>
    /// <param name="console">The error stream of the process if none is given.</param>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "Developers start the game from a console")]
    public LogOutput(string folder, TextWriter? console = null)
    {
        this.folder = folder;
        this.console = console ?? Console.Error;
        OpenFile();
        GameLogger.LogMessageReceived += Write;
        Log.Received += WriteEngineLine;
    }

    /// <summary>Lines of level error and exception so far.</summary>
    public int Errors { get; private set; }

    public void Dispose()
    {
        GameLogger.LogMessageReceived -= Write;
        Log.Received -= WriteEngineLine;
        lock (writing) CloseFile();
    }

    private void WriteEngineLine(string text, string stack, LogLevel level) => Write("", stack == "" ? text : $"{text}\n{stack}", level);

    [SuppressMessage("ApiDesign", "RS0030", Justification = "Lines are read beside those of other programs")]
    private void Write(string _, string line, LogLevel level)
    {
        // Platform callbacks and the worker that reads a save may log too.
        lock (writing)
        {
            if (level is LogLevel.Error or LogLevel.Exception) Errors++;
            string stamped = $"{DateTime.Now:HH:mm:ss.fff} {level,-9} {line}";
            console.WriteLine(stamped);
            if (file is null) return;
            try
            {
                file.WriteLine(stamped);
                if (file.BaseStream.Length > MaxFileBytes) OpenFile();
            }
            catch (IOException error) { GiveUpFile(error); }
        }
    }

    private void OpenFile()
    {
        CloseFile();
        try
        {
            Directory.CreateDirectory(folder);
            for (int number = EarlierFiles; number > 0; number--)
                if (File.Exists(PathOf(number - 1))) File.Move(PathOf(number - 1), PathOf(number), overwrite: true);
            // Others may read along.
            file = new StreamWriter(new FileStream(PathOf(0), FileMode.Create, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete)) { AutoFlush = true };
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { GiveUpFile(error); }
    }

    /// <summary>A full or locked disk is no reason to stop the game; the console still gets every line.</summary>
    private void GiveUpFile(Exception error)
    {
        file = null;
        console.WriteLine($"No log file: {error.Message}");
    }

    private void CloseFile()
    {
        try { file?.Dispose(); }
        catch (IOException error) { console.WriteLine($"The log file may be incomplete: {error.Message}"); }
        file = null;
    }

    private string PathOf(int number) => Path.Combine(folder, number == 0 ? "log.txt" : $"log.{number}.txt");
}
