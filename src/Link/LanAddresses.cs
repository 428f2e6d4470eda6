using System.Net;

namespace Kelthorn.Multiplayer;

/// <summary>Where a machine is in its home network. A test has several in one.</summary>
/// <param name="Own">The address at which only its own games reach each other.</param>
/// <param name="Open">At which it hears other machines too.</param>
/// <param name="Others">Where those are reached.</param>
public sealed record HomePlace(IPAddress Own, IPAddress Open, Func<IEnumerable<IPAddress>> Others)
{
    public static HomePlace Usual { get; } = new(IPAddress.Loopback, IPAddress.Any, HomeNetwork.Broadcasts);

    public bool IsHere(IPAddress address) => address.Equals(Own);
}
