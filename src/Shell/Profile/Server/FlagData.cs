using System.Text.Json.Serialization;
using Kelthorn.Customization;

namespace Kelthorn.Profile;

/// <summary>A player's flag as stored on the flag server, including its sticker layout.</summary>
public sealed class FlagData
{
    public string playerUid { get; set; } = "";

    /// <summary>ID of the flag, or null if the server hasn't assigned one yet.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? flagUid { get; set; }

    public List<StickerPositionData> stickersData { get; set => field = FlagPicture.RemoveInvalid(value); } = [];

    /// <summary>Player level of the flag's owner.</summary>
    public int level { get; set; }

    /// <summary>Whether a moderator has approved the flag.</summary>
    public bool moderated { get; set; }
}
