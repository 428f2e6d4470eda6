using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using Kelthorn.Protocol;

namespace Kelthorn.Multiplayer;

/// <summary>What games that look for each other say through their doorbells. An answer is as long as a ring, so that nobody can make a flood of it.</summary>
/// <param name="Number">A game's own, drawn at random; an answer has that of the game it is for.</param>
/// <param name="Sought">See <see cref="HashOf"/>.</param>
/// <param name="Port">Of the service that they meet at; 0 for none.</param>
internal readonly record struct Ring(RingKind Kind, ulong Number, UInt128 Sought, ushort Port)
{
    public const int Length = 4 + 1 + 1 + 8 + 16 + 2;

    private const uint Mark = 0x4C45424B;

    /// <summary>Only who seeks the same in the same version of the game comes to the same. It doesn't tell a friend's code.</summary>
    public static UInt128 HashOf(string version, string? room) =>
        BinaryPrimitives.ReadUInt128LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes($"{version}/{room}")));

    public byte[] Write()
    {
        byte[] bytes = new byte[Length];
        BinaryPrimitives.WriteUInt32LittleEndian(bytes, Mark);
        (bytes[4], bytes[5]) = (Limits.ProtocolVersion, (byte)Kind);
        BinaryPrimitives.WriteUInt64LittleEndian(bytes.AsSpan(6), Number);
        BinaryPrimitives.WriteUInt128LittleEndian(bytes.AsSpan(14), Sought);
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(30), Port);
        return bytes;
    }

    /// <returns>Null if it is none, or one of another version.</returns>
    public static Ring? Read(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length != Length || BinaryPrimitives.ReadUInt32LittleEndian(bytes) != Mark || bytes[4] != Limits.ProtocolVersion || bytes[5] > (byte)RingKind.SeekFriend) return null;
        return new((RingKind)bytes[5], BinaryPrimitives.ReadUInt64LittleEndian(bytes[6..]), BinaryPrimitives.ReadUInt128LittleEndian(bytes[14..]), BinaryPrimitives.ReadUInt16LittleEndian(bytes[30..]));
    }
}

internal enum RingKind : byte
{
    /// <summary>Somebody seeks a player at this machine, or soon will.</summary>
    Seek = 0,

    /// <summary>There is another game, whose player doesn't seek the same.</summary>
    Here = 1,

    /// <summary>There is one to meet, at this port.</summary>
    Come = 2,

    /// <summary>Somebody seeks a player who can be at another machine.</summary>
    SeekFriend = 3,
}
