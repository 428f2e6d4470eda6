using System.Diagnostics.CodeAnalysis;
using Kelthorn.Server;
using Microsoft.Extensions.Logging;

namespace Kelthorn.ServerApp;

[SuppressMessage("ApiDesign", "RS0030", Justification = "This program writes its log to the console")]
internal static class Program
{
    /// <summary>Exit code if an argument isn't valid or the service can't start.</summary>
    private const int StartupFailed = 2;

    /// <summary>
    /// Maximum time for a clean shutdown. Without this limit, an unreachable server or Redis instance would delay a software update.
    /// </summary>
    private static readonly TimeSpan shutdownTimeout = TimeSpan.FromSeconds(4);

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
            return StartupFailed;
        }

        DuelService service;
        try { service = await DuelService.Start(options with { Log = Write }); }
        catch (Exception error)
        {
            Console.Error.WriteLine($"The service can't start: {error.GetBaseException().Message}");
            return StartupFailed;
        }

        Write(LogLevel.Information, $"Waiting for players on port {service.Port}.");
        bool wasAskedToStop = await service.WaitForEnd();
        if (wasAskedToStop)
        {
            // Run this on another thread, because the web server blocks its caller until all connections are closed.
            await Task.WhenAny(Task.Run(() => service.DisposeAsync().AsTask()), Task.Delay(shutdownTimeout));
            Write(LogLevel.Information, "Stopped.");
        }
        Environment.Exit(wasAskedToStop ? 0 : 1);
        return 0;
    }

    private static void Write(LogLevel level, string text)
    {
        try { Console.WriteLine($"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {(level > LogLevel.Information ? $"{level}: " : "")}{text}"); }
        catch (IOException) { }                             // a full disk must not stop the duels
    }
}
