using System.Text.Json.Serialization;
using Kelthorn.Customization;

namespace Kelthorn.Profile;

/// <summary>A player's flag, with the layout of its stickers, as the flag server stores it.</summary>
public sealed class FlagData
{
    public string playerUid { get; set; } = "";

    /// <summary>ID of the flag, or null if the server hasn't assigned one yet.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? flagUid { get; set; }

    public List<StickerPositionData> stickersData { get; set => field = FlagPicture.RemoveInvalid(value); } = [];

    /// <summary>Level of the player who owns the flag.</summary>
    public int level { get; set; }

    /// <summary>Whether a moderator has approved the flag.</summary>
    public bool moderated { get; set; }
}
