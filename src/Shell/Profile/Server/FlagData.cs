using System.Text.Json.Serialization;
using Kelthorn.Customization;

namespace Kelthorn.Profile;

/// <summary>A player's flag as the flag server keeps it: what is stuck on it, and where.</summary>
public sealed class FlagData
{
    public string playerUid { get; set; } = "";

    /// <summary>Nothing until the server has it.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? flagUid { get; set; }

    public List<StickerPositionData> stickersData { get; set => field = FlagPicture.Clean(value); } = [];

    /// <summary>Of the player.</summary>
    public int level { get; set; }

    /// <summary>Somebody has looked at it and found it fit for all.</summary>
    public bool moderated { get; set; }
}
