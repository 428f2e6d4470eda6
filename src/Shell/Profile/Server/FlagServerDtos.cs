using Kelthorn.Customization;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Server response containing a flag image.</summary>
public sealed class FlagServerDto : AbstractServerDto
{
    public byte[]? imageData { get; private set; }

    public override void ParseData(byte[] downloadData) => imageData = downloadData;
}

/// <summary>Server response containing the data of a single flag, but not its image.</summary>
public sealed class FlagDataServerDto : AbstractServerDto
{
    public string playerUid { get; set; } = "";

    public string? flagUid { get; set; }

    public int level { get; set; }

    public List<StickerPositionData> stickersData { get; set; } = [];

    public bool moderated { get; set; }

    public FlagData GetFlagData() => new()
    {
        playerUid = playerUid,
        flagUid = flagUid,
        stickersData = stickersData,
        level = level,
        moderated = moderated,
    };
}

/// <summary>Server response containing one page of a flag list.</summary>
public sealed class AllFlagsDataServerDto : AbstractServerDto
{
    /// <summary>Total number of flags on all pages.</summary>
    public int count { get; set; }

    public List<FlagData> flags { get; set; } = [];

    /// <summary>Returns a random flag on this page whose owner is within a level range, or null if there is none.</summary>
    /// <param name="minLevel">Minimum player level, or -1 to include all flags.</param>
    /// <param name="maxLevel">Maximum player level, exclusive.</param>
    public FlagData? GetRandom(int minLevel, int maxLevel)
    {
        FlagData[] matchingFlags = [.. flags.Where(flag => minLevel == -1 || (flag.level >= minLevel && flag.level < maxLevel))];
        return matchingFlags.Length == 0 ? null : matchingFlags[Rnd.Random(0, matchingFlags.Length)];
    }
}
