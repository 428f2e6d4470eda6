using System.Buffers.Binary;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Kelthorn.Multiplayer;

/// <summary>What can be reached without the internet.</summary>
internal static class HomeNetwork
{
    public static bool IsNear(Uri address) => address.IsLoopback || (IPAddress.TryParse(address.Host, out var ip) && IsNear(ip));

    /// <summary>This machine, or one behind the same router.</summary>
    public static bool IsNear(IPAddress address) =>
        IPAddress.IsLoopback(address) || (address.AddressFamily == AddressFamily.InterNetwork && address.GetAddressBytes() is [10, ..] or [172, >= 16 and < 32, ..] or [192, 168, ..] or [169, 254, ..]);

    /// <summary>The address at which each network hears all its machines. The one for all networks doesn't work on a machine without a way to the internet.</summary>
    public static IEnumerable<IPAddress> Broadcasts()
    {
        foreach (var card in NetworkInterface.GetAllNetworkInterfaces())
        {
            if (card.OperationalStatus == OperationalStatus.Down || card.NetworkInterfaceType == NetworkInterfaceType.Loopback) continue;
            foreach (var own in card.GetIPProperties().UnicastAddresses)
                if (own.Address.AddressFamily == AddressFamily.InterNetwork && own.PrefixLength is > 0 and < 31) yield return BroadcastOf(own.Address, own.PrefixLength);
        }
    }

    internal static IPAddress BroadcastOf(IPAddress address, int prefixLength)
    {
        byte[] bytes = address.GetAddressBytes();
        BinaryPrimitives.WriteUInt32BigEndian(bytes, BinaryPrimitives.ReadUInt32BigEndian(bytes) | (uint.MaxValue >> prefixLength));
        return new(bytes);
    }
}
