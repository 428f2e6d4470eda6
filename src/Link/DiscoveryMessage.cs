using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using Kelthorn.Protocol;

namespace Kelthorn.Multiplayer;

/// <summary>
/// A datagram sent by <see cref="LanDiscovery"/>. Replies are the same length as requests, so they can't be abused for amplification
/// attacks.
/// </summary>
/// <param name="GameNumber">
/// Random number that identifies the searching game. A reply contains the number of the game that it is meant for.
/// </param>
/// <param name="SearchKey">The search key returned by <see cref="GetSearchKey"/>.</param>
/// <param name="Port">Port of the service where the players can meet, or 0.</param>
internal readonly record struct DiscoveryMessage(DiscoveryMessageKind Kind, ulong GameNumber, UInt128 SearchKey, ushort Port)
{
    /// <summary>Message length in bytes: magic number, protocol version, kind, game number, search key and port.</summary>
    public const int Length = 4 + 1 + 1 + 8 + 16 + 2;

    /// <summary>Magic number at the start of every message, which distinguishes it from the datagrams of other programs.</summary>
    private const uint Mark = 0x4C45424B;

    /// <summary>
    /// Returns a hash of the game version and the room name. Players can only meet if their hashes are equal. The hash doesn't reveal a
    /// friend's code.
    /// </summary>
    public static UInt128 GetSearchKey(string version, string? room) =>
        BinaryPrimitives.ReadUInt128LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes($"{version}/{room}")));

    public byte[] Write()
    {
        byte[] bytes = new byte[Length];
        BinaryPrimitives.WriteUInt32LittleEndian(bytes, Mark);
        bytes[4] = Limits.ProtocolVersion;
        bytes[5] = (byte)Kind;
        BinaryPrimitives.WriteUInt64LittleEndian(bytes.AsSpan(6), GameNumber);
        BinaryPrimitives.WriteUInt128LittleEndian(bytes.AsSpan(14), SearchKey);
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(30), Port);
        return bytes;
    }

    /// <summary>Parses a datagram. Returns null if it isn't a message in this protocol version.</summary>
    public static DiscoveryMessage? Read(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length != Length || BinaryPrimitives.ReadUInt32LittleEndian(bytes) != Mark) return null;
        if (bytes[4] != Limits.ProtocolVersion || bytes[5] > (byte)DiscoveryMessageKind.SeekFriend) return null;

        return new(
            (DiscoveryMessageKind)bytes[5],
            BinaryPrimitives.ReadUInt64LittleEndian(bytes[6..]),
            BinaryPrimitives.ReadUInt128LittleEndian(bytes[14..]),
            BinaryPrimitives.ReadUInt16LittleEndian(bytes[30..]));
    }
}

internal enum DiscoveryMessageKind : byte
{
    /// <summary>A player is searching on this machine, or may start soon.</summary>
    Seek = 0,

    /// <summary>Reply: there is another game on this machine, but no service to meet on yet.</summary>
    Here = 1,

    /// <summary>Reply: another player can be reached through the service on this port.</summary>
    Come = 2,

    /// <summary>A player is searching for a friend, who may be on another machine.</summary>
    SeekFriend = 3,
}
