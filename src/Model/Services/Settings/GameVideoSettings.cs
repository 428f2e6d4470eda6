using System.Text.Json.Serialization;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>The game's videos. Each one is an animated scene that is created from a template, with text in the player's language.</summary>
public sealed record GameVideoSettings : SettingsRecord
{
    [JsonPropertyName("_videoMap"), TemplateName] public required IReadOnlyDictionary<GameVideoId, string> VideoMap { get; init; }

    /// <summary>Returns the name of a video's template, or null if the video doesn't exist.</summary>
    public string? GetClip(GameVideoId id)
    {
        if (VideoMap.TryGetValue(id, out string? clip)) return clip;
        GameLogger.LogError($"{id} Video is not found", LogChannel.Debug);
        return null;
    }
}
