using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using Kelthorn.Protocol;

namespace Kelthorn.Multiplayer;

/// <summary>
/// UDP message that clients use to find each other on the same machine or the local network. Replies are no longer than requests, so they
/// can't be abused for amplification attacks.
/// </summary>
/// <param name="Kind">Type of request or reply.</param>
/// <param name="GameNumber">Random ID of the searching client. In a reply, this is the recipient's ID.</param>
/// <param name="SearchKey">Hash of the game version and the room name, from <see cref="GetSearchKey"/>.</param>
/// <param name="Port">Port of the duel service that both players should connect to, or 0 if there is none yet.</param>
internal readonly record struct DiscoveryMessage(DiscoveryMessageKind Kind, ulong GameNumber, UInt128 SearchKey, ushort Port)
{
    /// <summary>Message length in bytes: magic number, protocol version, kind, client ID, search key and port.</summary>
    public const int Length = 4 + 1 + 1 + 8 + 16 + 2;

    /// <summary>Magic number at the start of every message, to tell it apart from other programs' datagrams.</summary>
    private const uint MagicNumber = 0x4C45424B;

    /// <summary>
    /// Returns a hash of the game version and the room name. Players can only meet if their keys are equal. Hashing avoids sending the room
    /// code of a friend game in plain text.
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
    /// <summary>Request: a player is searching for an opponent on the same machine, or may start searching soon.</summary>
    Seek = 0,

    /// <summary>Reply: another client is running on the same machine, but there is no duel service to connect to yet.</summary>
    Here = 1,

    /// <summary>Reply: another player can be reached through the duel service on <see cref="DiscoveryMessage.Port"/>.</summary>
    Come = 2,

    /// <summary>Request: a player is searching for a friend, who may be on another machine.</summary>
    SeekFriend = 3,
}
