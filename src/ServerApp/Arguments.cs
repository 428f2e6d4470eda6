using System.Globalization;
using System.Net;
using Kelthorn.Protocol;
using Kelthorn.Server;

namespace Kelthorn.ServerApp;

/// <summary>What the program was told on its command line.</summary>
internal static class Arguments
{
    public const int UsualPort = 7777;

    public const string Usage = """
        Kelthorn.ServerApp [--port N] [--local] [--calls N] [--region CODE=ADDRESS]...
                           [--cluster REDIS --advertise IP [--cluster-port N]]
          --port          where games connect; 7777 if nothing is said
          --local         only for programs on this machine, such as a proxy
          --calls         what one game may ask a second; 60 if nothing is said, 17 is much in a duel
          --region        another service that games may try; one for each
          --cluster       share all rooms with the other servers on this Redis (host:port)
          --advertise     the address at which those reach this one
          --cluster-port  and the port; 11111 if nothing is said. Never open it to the internet
        """;

    /// <summary>Null if something in it is not understood.</summary>
    public static ServiceOptions? Read(string[] args)
    {
        var options = new ServiceOptions { Listen = IPAddress.Any, Port = UsualPort };
        for (int i = 0; i < args.Length; i++)
        {
            if (args[i] == "--local")
            {
                options = options with { Listen = IPAddress.Loopback };
                continue;
            }
            if (i + 1 == args.Length) return null;
            string value = args[i + 1];
            bool isPort = ushort.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out ushort port), isNumber = int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out int number);
            switch (args[i++])
            {
                case "--port" when isPort: options = options with { Port = port }; break;
                case "--calls" when isNumber && number > 0: options = options with { CallsPerSecond = number, CallReserve = Math.Max(options.CallReserve, number) }; break;
                case "--cluster-port" when isPort: options = options with { ClusterPort = port }; break;
                case "--cluster": options = options with { Cluster = value }; break;
                case "--advertise" when IPAddress.TryParse(value, out var address): options = options with { Advertise = address }; break;
                case "--region" when value.Split('=', 2) is [var code, var address] && Uri.IsWellFormedUriString(address, UriKind.Absolute):
                    options = options with { Regions = [.. options.Regions, new Region(code, address)] };
                    break;
                default: return null;
            }
        }
        return options;
    }
}
