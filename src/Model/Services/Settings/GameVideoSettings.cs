using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Services;

public sealed record GameVideoSettings : SettingsRecord
{
    [JsonPropertyName("_videoMap")] public required IReadOnlyDictionary<GameVideoId, VideoSubtitlePair> VideoMap { get; init; }
}

/// <param name="Subtitle">Shown to who doesn't read English.</param>
public sealed record VideoSubtitlePair(
    [property: JsonPropertyName("_videoClip"), TemplateName] string VideoClip, [property: JsonPropertyName("_subtitle"), TemplateName] string Subtitle);
