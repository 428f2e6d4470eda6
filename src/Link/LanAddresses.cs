using System.Net;

namespace Kelthorn.Multiplayer;

/// <summary>
/// IP addresses used to reach other clients on this machine and the local network. Tests override these to simulate several machines on one
/// computer.
/// </summary>
/// <param name="Loopback">Address that only clients on the same machine can reach.</param>
/// <param name="Any">Address to listen on for messages from this and other machines.</param>
/// <param name="GetBroadcasts">Returns the broadcast addresses that reach other machines.</param>
public sealed record LanAddresses(IPAddress Loopback, IPAddress Any, Func<IEnumerable<IPAddress>> GetBroadcasts)
{
    public static LanAddresses Default { get; } = new(IPAddress.Loopback, IPAddress.Any, HomeNetwork.GetBroadcasts);

    /// <summary>Whether a message from this address was sent by a client on the same machine.</summary>
    public bool IsLocal(IPAddress address) => address.Equals(Loopback);
}
