using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Profile;

/// <summary>The keys of what is stored and sent. Other keys can't read what was written with these, so they never change.</summary>
public sealed record CipherSettings : SettingsRecord
{
    public required KeyPair Profile { get; init; }

    /// <summary>Both players of a battle need the same.</summary>
    public required KeyPair Messages { get; init; }

    [JsonIgnore] public TwoKeyCipher ProfileCipher => field ??= Profile.ToCipher();

    [JsonIgnore] public TwoKeyCipher MessageCipher => field ??= Messages.ToCipher();

    public sealed record KeyPair([property: Length(3, 3)] IReadOnlyList<byte> Additive, [property: Length(4, 4)] IReadOnlyList<byte> Xor)
    {
        internal TwoKeyCipher ToCipher() => new([.. Additive], [.. Xor]);
    }
}
