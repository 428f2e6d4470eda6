using System.Net;
using System.Net.Sockets;
using Kelthorn.Protocol;
using Kelthorn.Server;
using StackExchange.Redis;

namespace Kelthorn.ServerApp;

/// <summary>Checks whether the server can start with its command line arguments.</summary>
internal static class StartCheck
{
    /// <summary>Checks for problems that would prevent this server from starting, or disrupt another server in the cluster.</summary>
    /// <returns>Description of the first problem, or null if there is none.</returns>
    public static async Task<string?> FindProblem(ServiceOptions options)
    {
        if (FileDescriptorLimit.MaxConnections < Limits.PlayersInRoom)
        {
            return $"This process can't open enough files. It needs {FileDescriptorLimit.ReservedFiles}, plus 4 for every 3 players. "
                + "Increase the limit with LimitNOFILE= or ulimit -n.";
        }

        using var gameListener = new TcpListener(options.Listen, options.Port);
        using var clusterListener = new TcpListener(options.Advertise, options.ClusterPort);
        if (FindPortProblem(gameListener, $"--port {options.Port}") is { } gamePortProblem) return gamePortProblem;
        if (options.Cluster is not { } address) return null;

        // Without this check, a second server could use the same cluster port and replace the first one in the cluster.
        if (FindPortProblem(clusterListener, $"--cluster-port {options.ClusterPort}") is { } clusterPortProblem)
            return clusterPortProblem;

        var redis = ConfigurationOptions.Parse(address);
        string redisArgument = $"--cluster {redis.ToString(includePassword: false)}";
        redis.ConnectRetry = 1;
        try
        {
            await using var connection = await ConnectionMultiplexer.ConnectAsync(redis);
            await connection.GetDatabase().StringSetAsync("kelthorn/start", "", expiry: TimeSpan.FromMinutes(1));
            return null;
        }
        catch (RedisException error)
        {
            string problem = error.GetBaseException() is RedisServerException refusal
                ? $"Redis doesn't accept any data ({refusal.Message})"
                : "no Redis server responds at this address";
            return $"{redisArgument}: {problem}.";
        }
    }

    /// <summary>Starts a listener to check whether its port is available.</summary>
    /// <param name="listener">The listener to start.</param>
    /// <param name="argument">The command line argument that contains the port, for the error message.</param>
    /// <returns>Description of the problem, or null if the port is available.</returns>
    private static string? FindPortProblem(TcpListener listener, string argument)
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
                SocketError.AddressAlreadyInUse => $"{argument} is already in use.",
                SocketError.AddressNotAvailable => $"--advertise {((IPEndPoint)listener.LocalEndpoint).Address} isn't an address of this machine.",
                _ => $"{argument}: {error.Message}.",
            };
        }
    }
}
