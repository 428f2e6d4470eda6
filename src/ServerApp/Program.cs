using System.Diagnostics.CodeAnalysis;
using Kelthorn.Server;
using Microsoft.Extensions.Logging;

namespace Kelthorn.ServerApp;

[SuppressMessage("ApiDesign", "RS0030", Justification = "Whoever runs a server reads its console")]
internal static class Program
{
    private const int WrongStart = 2;

    /// <summary>Whoever updates a server doesn't wait longer, whatever is gone that it would like to say goodbye to.</summary>
    private static readonly TimeSpan farewell = TimeSpan.FromSeconds(4);

    private static async Task<int> Main(string[] args)
    {
        if (args.Contains("--help"))
        {
            Console.WriteLine(Arguments.Usage);
            return 0;
        }
        if ((Arguments.Read(args, out var options) ?? await StartCheck.FindProblem(options)) is { } problem)
        {
            Console.Error.WriteLine(problem);
            return WrongStart;
        }
        DuelService service;
        try { service = await DuelService.Start(options with { Log = Write }); }
        catch (Exception error)
        {
            Console.Error.WriteLine($"It can't start: {error.GetBaseException().Message}");
            return WrongStart;
        }
        Write(LogLevel.Information, $"Players can meet at port {service.Port}.");
        bool isTold = await service.WaitForEnd();
        if (isTold)
        {
            // The web server blocks its caller while it waits for its connections.
            await Task.WhenAny(Task.Run(() => service.DisposeAsync().AsTask()), Task.Delay(farewell));
            Write(LogLevel.Information, "Ended.");
        }
        Environment.Exit(isTold ? 0 : 1);
        return 0;
    }

    private static void Write(LogLevel level, string text)
    {
        try { Console.WriteLine($"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {(level > LogLevel.Information ? $"{level}: " : "")}{text}"); }
        catch (IOException) { }  // the log's disk is full, and players have nothing to do with it
    }
}
