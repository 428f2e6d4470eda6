using Kelthorn.Customization;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>A picture of a flag.</summary>
public sealed class FlagServerDto : AbstractServerDto
{
    public byte[]? imageData { get; private set; }

    public override void ParseData(byte[] downloadData) => imageData = downloadData;
}

/// <summary>One flag.</summary>
public sealed class FlagDataServerDto : AbstractServerDto
{
    public string playerUid { get; set; } = "";

    public string? flagUid { get; set; }

    public int level { get; set; }

    public List<StickerPositionData> stickersData { get; set; } = [];

    public bool moderated { get; set; }

    public FlagData GetFlagData() => new() { playerUid = playerUid, flagUid = flagUid, stickersData = stickersData, level = level, moderated = moderated };
}

/// <summary>A page of flags.</summary>
public sealed class AllFlagsDataServerDto : AbstractServerDto
{
    /// <summary>On all pages together.</summary>
    public int count { get; set; }

    public List<FlagData> flags { get; set; } = [];

    /// <param name="minLevel">-1 for any flag.</param>
    /// <param name="maxLevel">The first level that is too high.</param>
    public FlagData? GetRandom(int minLevel, int maxLevel)
    {
        FlagData[] fitting = [.. flags.Where(flag => minLevel == -1 || (flag.level >= minLevel && flag.level < maxLevel))];
        return fitting.Length == 0 ? null : fitting[Rnd.Random(0, fitting.Length)];
    }
}
