using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Profile;

/// <summary>
/// Cipher keys for saved profiles and network messages. They must never change, or existing data would become unreadable.
/// </summary>
public sealed record CipherSettings : SettingsRecord
{
    public required KeyPair Profile { get; init; }

    /// <summary>Keys for messages between two clients. Both clients in a battle need the same keys.</summary>
    public required KeyPair Messages { get; init; }

    [JsonIgnore] public TwoKeyCipher ProfileCipher => field ??= Profile.ToCipher();

    [JsonIgnore] public TwoKeyCipher MessageCipher => field ??= Messages.ToCipher();

    /// <summary>The two keys of a <see cref="TwoKeyCipher"/>.</summary>
    public sealed record KeyPair([property: Length(3, 3)] IReadOnlyList<byte> Additive, [property: Length(4, 4)] IReadOnlyList<byte> Xor)
    {
        internal TwoKeyCipher ToCipher() => new([.. Additive], [.. Xor]);
    }
}
