using System.Security.Cryptography;

namespace Kelthorn.Protocol;

/// <summary>Derives the public ID that identifies a player to others.</summary>
public static class PublicId
{
    private const int Bytes = 8;

    /// <summary>
    /// Returns the public ID derived from a player's secret. The same secret always gives the same ID, but the ID doesn't reveal the
    /// secret.
    /// </summary>
    public static string Of(byte[] secret) => Convert.ToHexString(SHA256.HashData(secret), 0, Bytes);
}
