using System.Security.Cryptography;

namespace Kelthorn.Protocol;

/// <summary>What others know a player by.</summary>
public static class PublicId
{
    private const int Bytes = 8;

    /// <summary>A secret's id: always the same one, and it doesn't tell the secret.</summary>
    public static string Of(byte[] secret) => Convert.ToHexString(SHA256.HashData(secret), 0, Bytes);
}
