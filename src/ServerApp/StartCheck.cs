using System.Net;
using System.Net.Sockets;
using Kelthorn.Protocol;
using Kelthorn.Server;
using StackExchange.Redis;

namespace Kelthorn.ServerApp;

/// <summary>What would keep a server from starting, or another one from running, in the words of the command line.</summary>
internal static class StartCheck
{
    /// <returns>Null if all is well.</returns>
    public static async Task<string?> FindProblem(ServiceOptions options)
    {
        if (FileDescriptorLimit.MaxConnections < Limits.PlayersInRoom) return $"It may open too few files: it needs {FileDescriptorLimit.ReservedFiles} itself, and 4 for 3 players. LimitNOFILE= or ulimit -n allows more.";
        using TcpListener games = new(options.Listen, options.Port), others = new(options.Advertise, options.ClusterPort);
        if (Try(games, $"--port {options.Port}") is { } taken) return taken;
        if (options.Cluster is not { } address) return null;
        // Two servers can listen at the same one, and the second takes the first one's place among the others.
        if (Try(others, $"--cluster-port {options.ClusterPort}") is { } shared) return shared;
        var redis = ConfigurationOptions.Parse(address);
        string asked = $"--cluster {redis.ToString(includePassword: false)}";
        redis.ConnectRetry = 1;
        try
        {
            await using var connection = await ConnectionMultiplexer.ConnectAsync(redis);
            await connection.GetDatabase().StringSetAsync("kelthorn/start", "", expiry: TimeSpan.FromMinutes(1));
            return null;
        }
        catch (RedisException error)
        {
            return $"{asked}: {(error.GetBaseException() is RedisServerException refusal ? $"the Redis takes no data ({refusal.Message})" : "no Redis answers there")}.";
        }
    }

    private static string? Try(TcpListener listener, string argument)
    {
        try
        {
            listener.Start();
            return null;
        }
        catch (SocketException error)
        {
            return error.SocketErrorCode switch
            {
                SocketError.AddressAlreadyInUse => $"{argument} is in use.",
                SocketError.AddressNotAvailable => $"--advertise {((IPEndPoint)listener.LocalEndpoint).Address} isn't an address of this machine.",
                _ => $"{argument}: {error.Message}.",
            };
        }
    }
}
