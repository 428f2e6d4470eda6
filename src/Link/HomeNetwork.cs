using System.Buffers.Binary;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Kelthorn.Multiplayer;

/// <summary>Recognises local addresses and returns the broadcast addresses of the local networks.</summary>
internal static class HomeNetwork
{
    /// <summary>Whether a URL points to this machine or to an IP address on the local network.</summary>
    public static bool IsNear(Uri address) => address.IsLoopback || (IPAddress.TryParse(address.Host, out var ip) && IsNear(ip));

    /// <summary>Whether an IP address is a loopback address, or a private or link-local IPv4 address.</summary>
    public static bool IsNear(IPAddress address)
    {
        if (IPAddress.IsLoopback(address)) return true;
        if (address.AddressFamily != AddressFamily.InterNetwork) return false;
        return address.GetAddressBytes() is [10, ..] or [172, >= 16 and < 32, ..] or [192, 168, ..] or [169, 254, ..];
    }

    /// <summary>
    /// Returns the broadcast address of each local network. Don't use 255.255.255.255 instead: it fails on machines without a route to the
    /// internet.
    /// </summary>
    public static IEnumerable<IPAddress> GetBroadcasts()
    {
        foreach (var card in NetworkInterface.GetAllNetworkInterfaces())
        {
            bool isUsable = card.OperationalStatus != OperationalStatus.Down && card.NetworkInterfaceType != NetworkInterfaceType.Loopback;
            if (!isUsable) continue;

            foreach (var own in card.GetIPProperties().UnicastAddresses)
            {
                bool hasBroadcast = own.Address.AddressFamily == AddressFamily.InterNetwork && own.PrefixLength is > 0 and < 31;
                if (hasBroadcast) yield return BroadcastOf(own.Address, own.PrefixLength);
            }
        }
    }

    internal static IPAddress BroadcastOf(IPAddress address, int prefixLength)
    {
        byte[] bytes = address.GetAddressBytes();
        uint hostBits = uint.MaxValue >> prefixLength;
        BinaryPrimitives.WriteUInt32BigEndian(bytes, BinaryPrimitives.ReadUInt32BigEndian(bytes) | hostBits);
        return new(bytes);
    }
}
