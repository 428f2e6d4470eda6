using System.Globalization;
using System.Net;
using Kelthorn.Protocol;
using Kelthorn.Server;
using StackExchange.Redis;

namespace Kelthorn.ServerApp;

/// <summary>Parses the program's command line arguments.</summary>
internal static class Arguments
{
    public const string Usage = """
        Kelthorn.ServerApp [--port N] [--local] [--proxy IP]... [--per-address N] [--calls N] [--region CODE=ADDRESS]...
                           [--cluster REDIS --advertise IP [--cluster-port N]]
          --port          port that games connect to; 7777 by default
          --local         accept connections from this machine only, for example from a proxy
          --proxy         IP address or network (10.0.0.0/24) of a proxy that adds X-Forwarded-For; can be repeated
          --per-address   maximum number of connections from one address; 100 by default
          --calls         maximum number of calls per second from one game; 60 by default, a busy duel needs 17
          --region        service in another region that games can use; can be repeated
          --cluster       Redis for sharing all rooms with other servers (host:port or host:port,password=SECRET)
          --advertise     IP address that the other servers use to reach this one
          --cluster-port  port that the other servers use to reach this one; 11111 by default. Never open it to the internet
        """;

    private const int DefaultPort = 7777;

    /// <summary>
    /// Command line arguments that take a value. Each has a description of the expected value for error messages, and a function that
    /// applies the value to the options. The function returns null if the value isn't valid.
    /// </summary>
    private static readonly Dictionary<string, (string Expected, Func<ServiceOptions, string, ServiceOptions?> Apply)> valueArguments = new()
    {
        ["--port"] = ("a port", static (options, value) =>
            ParseNumber(value, 0, ushort.MaxValue) is { } port ? options with { Port = port } : null),
        ["--proxy"] = ("an IP address or a network", static (options, value) =>
            ParseNetwork(value) is { } network ? options with { Proxies = [.. options.Proxies, network] } : null),
        ["--per-address"] = ("a number greater than 0", static (options, value) =>
            ParseNumber(value, 1) is { } limit ? options with { PerAddress = limit } : null),
        ["--calls"] = ("a number greater than 0", static (options, value) =>
            ParseNumber(value, 1) is { } calls ? options with { CallsPerSecond = calls, CallBurst = Math.Max(options.CallBurst, calls) } : null),
        ["--region"] = ("CODE=ADDRESS, such as eu=https://eu.example", static (options, value) =>
            ParseRegion(value) is { } region ? options with { Regions = [.. options.Regions, region] } : null),
        ["--cluster"] = ("host:port or host:port,password=SECRET", static (options, value) =>
            IsRedisAddress(value) ? options with { Cluster = value } : null),
        ["--advertise"] = ("an IP address", static (options, value) =>
            IPAddress.TryParse(value, out var address) ? options with { Advertise = address } : null),
        ["--cluster-port"] = ("a port", static (options, value) =>
            ParseNumber(value, 1, ushort.MaxValue) is { } port ? options with { ClusterPort = port } : null),
    };

    /// <summary>Parses the command line arguments into service options.</summary>
    /// <param name="args">The command line arguments.</param>
    /// <param name="options">The options. They are incomplete if an argument isn't valid.</param>
    /// <returns>Description of the first problem, or null if all arguments are valid.</returns>
    public static string? Read(string[] args, out ServiceOptions options)
    {
        options = new ServiceOptions { Listen = IPAddress.Any, Port = DefaultPort };
        for (int i = 0; i < args.Length; i++)
        {
            if (args[i] == "--local")
            {
                options = options with { Listen = IPAddress.Loopback };
                continue;
            }

            if (!valueArguments.TryGetValue(args[i], out var argument))
                return $"Unknown argument {args[i]}. Use --help to list all arguments.";
            if (i + 1 == args.Length) return $"{args[i]} needs {argument.Expected}.";
            if (argument.Apply(options, args[i + 1]) is not { } newOptions)
            {
                // The value of --cluster can contain a password, which must not appear in the log.
                string invalidValue = args[i] == "--cluster" ? "" : $", not \"{args[i + 1]}\"";
                return $"{args[i]} needs {argument.Expected}{invalidValue}.";
            }

            options = newOptions;
            i++;
        }

        bool hasCluster = options.Cluster is not null;
        bool hasAddress = args.Contains("--advertise");
        return hasCluster == hasAddress ? null : "--cluster and --advertise must be used together. The other servers need an address to reach this one.";
    }

    private static int? ParseNumber(string text, int min, int max = int.MaxValue) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int number) && number >= min && number <= max ? number : null;

    /// <summary>Parses an IP network such as 10.0.0.0/24, or a single IP address. Returns null if the text is neither.</summary>
    private static IPNetwork? ParseNetwork(string text)
    {
        if (IPNetwork.TryParse(text, out var network)) return network;
        if (IPAddress.TryParse(text, out var address)) return new(address, address.GetAddressBytes().Length * 8);
        return null;
    }

    /// <summary>
    /// Parses a region in the form CODE=ADDRESS. Returns null if the code is empty or the address isn't an HTTP or HTTPS URL.
    /// </summary>
    private static Region? ParseRegion(string text)
    {
        if (text.Split('=', 2) is not [{ Length: > 0 } code, var address]) return null;
        bool isWebAddress = Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https";
        return isWebAddress ? new(code, address) : null;
    }

    private static bool IsRedisAddress(string text)
    {
        try { return ConfigurationOptions.Parse(text).EndPoints is [_, ..] endPoints && endPoints.All(IsValidEndPoint); }
        catch (ArgumentException) { return false; }
    }

    /// <summary>
    /// Whether an endpoint has a valid host. Rejects URLs, because they would be mistaken for host names and any password in them would
    /// appear in the log.
    /// </summary>
    private static bool IsValidEndPoint(EndPoint endPoint) =>
        endPoint is not DnsEndPoint { Host: var host } || Uri.CheckHostName(host) != UriHostNameType.Unknown;
}
