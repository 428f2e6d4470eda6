using System.Security.Cryptography;

namespace Kelthorn.Protocol;

/// <summary>Derives the ID by which other players know a player.</summary>
public static class PublicId
{
    private const int Bytes = 8;

    /// <summary>Returns the ID that belongs to a player's secret. It is always the same, and doesn't reveal the secret.</summary>
    public static string Of(byte[] secret) => Convert.ToHexString(SHA256.HashData(secret), 0, Bytes);
}
