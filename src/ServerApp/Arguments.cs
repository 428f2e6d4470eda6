using System.Globalization;
using System.Net;
using Kelthorn.Protocol;
using Kelthorn.Server;
using StackExchange.Redis;

namespace Kelthorn.ServerApp;

/// <summary>What the program was told on its command line.</summary>
internal static class Arguments
{
    public const string Usage = """
        Kelthorn.ServerApp [--port N] [--local] [--proxy IP]... [--per-address N] [--calls N] [--region CODE=ADDRESS]...
                           [--cluster REDIS --advertise IP [--cluster-port N]]
          --port          where games connect; 7777 by default
          --local         only for programs on this machine, such as a proxy
          --proxy         a proxy that adds X-Forwarded-For, or a network of them (10.0.0.0/24); repeat it for each
          --per-address   connections from one address; 100 by default
          --calls         calls that one game may make a second; 60 by default, a busy duel makes 17
          --region        another service that games may try; repeat it for each
          --cluster       share all rooms with the other servers on this Redis (host:port or host:port,password=SECRET)
          --advertise     the address at which those servers reach this machine
          --cluster-port  and the port; 11111 by default. Never open it to the internet
        """;

    private const int DefaultPort = 7777;

    /// <summary>With what each takes. Null comes of a value that isn't that.</summary>
    private static readonly Dictionary<string, (string Wanted, Func<ServiceOptions, string, ServiceOptions?> Take)> known = new()
    {
        ["--port"] = ("a port", static (options, value) => Number(value, 0, ushort.MaxValue) is { } port ? options with { Port = port } : null),
        ["--proxy"] = ("an IP address or a network", static (options, value) => Network(value) is { } network ? options with { Proxies = [.. options.Proxies, network] } : null),
        ["--per-address"] = ("a number from 1 on", static (options, value) => Number(value, 1) is { } most ? options with { PerAddress = most } : null),
        ["--calls"] = ("a number from 1 on", static (options, value) => Number(value, 1) is { } calls ? options with { CallsPerSecond = calls, CallBurst = Math.Max(options.CallBurst, calls) } : null),
        ["--region"] = ("CODE=ADDRESS, such as eu=https://eu.example", static (options, value) => Region(value) is { } region ? options with { Regions = [.. options.Regions, region] } : null),
        ["--cluster"] = ("the Redis's host:port or host:port,password=SECRET", static (options, value) => IsRedis(value) ? options with { Cluster = value } : null),
        ["--advertise"] = ("an IP address", static (options, value) => IPAddress.TryParse(value, out var address) ? options with { Advertise = address } : null),
        ["--cluster-port"] = ("a port", static (options, value) => Number(value, 1, ushort.MaxValue) is { } port ? options with { ClusterPort = port } : null),
    };

    /// <returns>What is wrong with them; null if nothing is.</returns>
    public static string? Read(string[] args, out ServiceOptions options)
    {
        options = new ServiceOptions { Listen = IPAddress.Any, Port = DefaultPort };
        for (int i = 0; i < args.Length; i++)
        {
            if (args[i] == "--local") options = options with { Listen = IPAddress.Loopback };
            else if (!known.TryGetValue(args[i], out var argument)) return $"{args[i]} is unknown; --help lists all arguments.";
            else if (i + 1 == args.Length) return $"{args[i]} needs {argument.Wanted}.";
            // A Redis's password is nothing for the log.
            else if (argument.Take(options, args[i + 1]) is not { } taken) return $"{args[i]} needs {argument.Wanted}{(args[i] == "--cluster" ? "" : $", not \"{args[i + 1]}\"")}.";
            else (options, i) = (taken, i + 1);
        }
        return options.Cluster is null == !args.Contains("--advertise") ? null : "--cluster and --advertise go together: the other servers have to know where they reach this one.";
    }

    private static int? Number(string text, int least, int most = int.MaxValue) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int number) && number >= least && number <= most ? number : null;

    private static IPNetwork? Network(string text) =>
        IPNetwork.TryParse(text, out var network) ? network : IPAddress.TryParse(text, out var address) ? new(address, address.GetAddressBytes().Length * 8) : null;

    private static Region? Region(string text) =>
        text.Split('=', 2) is [{ Length: > 0 } code, var address] && Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https" ? new(code, address) : null;

    private static bool IsRedis(string text)
    {
        try { return ConfigurationOptions.Parse(text).EndPoints is [_, ..] places && places.All(IsPlace); }
        catch (ArgumentException) { return false; }
    }

    /// <summary>A URL would be taken for the name of a host, with the password in it.</summary>
    private static bool IsPlace(EndPoint place) => place is not DnsEndPoint { Host: var host } || Uri.CheckHostName(host) != UriHostNameType.Unknown;
}
