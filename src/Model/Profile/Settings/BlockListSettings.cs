using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Profile;

/// <summary>Complaint thresholds at which a player's name or flag is hidden from opponents.</summary>
public sealed record BlockListSettings : SettingsRecord
{
    [JsonPropertyName("_NickComplaintsThreshold"), Range(1, 1000)] public required int MaxComplaintsNickname { get; init; }
    [JsonPropertyName("_FlagComplaintsThreshold"), Range(1, 1000)] public required int MaxComplaintsFlag { get; init; }

    /// <summary>
    /// Returns the number of complaints at which a player's name or flag is hidden from opponents, or 0 for an unknown type.
    /// </summary>
    public int GetComplaintsThreshold(ComplaintType kind) => kind switch
    {
        ComplaintType.Nickname => MaxComplaintsNickname,
        ComplaintType.Flag => MaxComplaintsFlag,
        _ => 0,
    };
}
