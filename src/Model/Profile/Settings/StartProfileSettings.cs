using System.Text.Json.Serialization;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Rewards;

namespace Kelthorn.Profile;

/// <summary>Resources and items that a new player starts with.</summary>
public sealed record StartProfileSettings : SettingsRecord, IValidatable
{
    [JsonPropertyName("resources")] public required IReadOnlyList<ResourcesData> Resources { get; init; }
    [JsonPropertyName("maps")] public required IReadOnlyList<World> Maps { get; init; }
    [JsonPropertyName("arrows")] public required IReadOnlyList<ArrowheadType> Arrows { get; init; }
    [JsonPropertyName("hats")] public required IReadOnlyList<HatType> Hats { get; init; }
    [JsonPropertyName("glasses")] public required IReadOnlyList<GlassesType> Glasses { get; init; }
    [JsonPropertyName("beards")] public required IReadOnlyList<BeardType> Beards { get; init; }
    [JsonPropertyName("stickers")] public required IReadOnlyList<StickerType> Stickers { get; init; }
    [JsonPropertyName("emoji")] public required IReadOnlyList<EmojiType> Emoji { get; init; }
    [JsonPropertyName("phrases")] public required IReadOnlyList<PhraseType> Phrases { get; init; }

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (!Arrows.Contains(ArrowheadType.Empty))
            yield return (nameof(Arrows), "must contain Empty, the plain arrow, because nobody can play without it");
    }
}

public readonly record struct ResourcesData(ResourceType Resource, int Value);
