using System.Diagnostics.CodeAnalysis;
using Kelthorn.Server;

namespace Kelthorn.ServerApp;

[SuppressMessage("ApiDesign", "RS0030", Justification = "Whoever runs a server reads its console")]
internal static class Program
{
    private static async Task<int> Main(string[] args)
    {
        if (Arguments.Read(args) is not { } options)
        {
            Console.Error.WriteLine(Arguments.Usage);
            return 2;
        }
        try
        {
            await using var service = await DuelService.Start(options with { Log = static (level, text) => Console.Error.WriteLine($"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {level}: {text}") });
            Console.WriteLine($"Players can meet at port {service.Port}.");
            await service.WaitForEnd();
            return 0;
        }
        catch (Exception error) when (error is IOException or StackExchange.Redis.RedisConnectionException)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }
}
