using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using Kelthorn.Protocol;

namespace Kelthorn.Multiplayer;

/// <summary>
/// UDP message that games use to find each other on this machine or the local network. Replies are no longer than requests, so they can't
/// be abused for amplification attacks.
/// </summary>
/// <param name="Kind">Type of request or reply.</param>
/// <param name="GameNumber">Random number that identifies the searching game. In a reply, this is the recipient's number.</param>
/// <param name="SearchKey">Hash of the game version and the room name, from <see cref="GetSearchKey"/>.</param>
/// <param name="Port">Port of the service where the players can meet, or 0 if there is none yet.</param>
internal readonly record struct DiscoveryMessage(DiscoveryMessageKind Kind, ulong GameNumber, UInt128 SearchKey, ushort Port)
{
    /// <summary>Message length in bytes: magic number, protocol version, kind, game number, search key and port.</summary>
    public const int Length = 4 + 1 + 1 + 8 + 16 + 2;

    /// <summary>Magic number at the start of every message, to tell it apart from other programs' datagrams.</summary>
    private const uint MagicNumber = 0x4C45424B;

    /// <summary>
    /// Returns a hash of the game version and the room name. Players can only meet if their keys are equal. Hashing avoids sending a
    /// friend's code in plain text.
    /// </summary>
    public static UInt128 GetSearchKey(string version, string? room) =>
        BinaryPrimitives.ReadUInt128LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes($"{version}/{room}")));

    public byte[] Write()
    {
        byte[] bytes = new byte[Length];
        BinaryPrimitives.WriteUInt32LittleEndian(bytes, MagicNumber);
        bytes[4] = Limits.ProtocolVersion;
        bytes[5] = (byte)Kind;
        BinaryPrimitives.WriteUInt64LittleEndian(bytes.AsSpan(6), GameNumber);
        BinaryPrimitives.WriteUInt128LittleEndian(bytes.AsSpan(14), SearchKey);
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(30), Port);
        return bytes;
    }

    /// <summary>Parses a datagram. Returns null if it isn't a valid message of this protocol version.</summary>
    public static DiscoveryMessage? Read(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length != Length || BinaryPrimitives.ReadUInt32LittleEndian(bytes) != MagicNumber) return null;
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
    /// <summary>Request: a player is searching on this machine, or may start soon.</summary>
    Seek = 0,

    /// <summary>Reply: there is another game on this machine, but no service to meet on yet.</summary>
    Here = 1,

    /// <summary>Reply: another player can be reached through the service on this port.</summary>
    Come = 2,

    /// <summary>Request: a player is searching for a friend, who may be on another machine.</summary>
    SeekFriend = 3,
}
