using System.Net;

namespace Kelthorn.Multiplayer;

/// <summary>
/// IP addresses for reaching this machine and the local network. Tests use different ones to simulate several machines on one.
/// </summary>
/// <param name="Loopback">Address that only games on the same machine can reach.</param>
/// <param name="Any">Address to listen on for messages from this and other machines.</param>
/// <param name="GetBroadcasts">Returns the broadcast addresses that reach other machines.</param>
public sealed record LanAddresses(IPAddress Loopback, IPAddress Any, Func<IEnumerable<IPAddress>> GetBroadcasts)
{
    public static LanAddresses Default { get; } = new(IPAddress.Loopback, IPAddress.Any, HomeNetwork.GetBroadcasts);

    /// <summary>Whether a message from this address came from a game on the same machine.</summary>
    public bool IsLocal(IPAddress address) => address.Equals(Loopback);
}
