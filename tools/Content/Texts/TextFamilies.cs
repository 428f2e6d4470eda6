using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Tools.Content.Texts;

/// <summary>
/// Text keys that the game builds from the names of enum values. <see cref="TextCheck"/> reports keys without a text, for example after a
/// new enum value has been added. Add new groups of such keys here.
/// </summary>
internal static class TextFamilies
{
    public static IEnumerable<string> Keys =>
    [
        .. CreateKeys("arrow_{0}", ArrowheadType.None),
        .. CreateKeys("{0}_descr", ArrowheadType.None),
        .. Enum.GetValues<CustomizeItemType>().Except([CustomizeItemType.Dust])
            .SelectMany(static kind => CreateKeys($"lbl_{{0}}_{kind}", RarityType.Any, RarityType.NoType, RarityType.LastElement)),
        .. CreateKeys("lbl_{0}_Arrow", RarityType.Any, RarityType.NoType, RarityType.LastElement),
        .. CreateKeys("lbl_{0}", RarityType.Any, RarityType.NoType, RarityType.LastElement),
        .. CreateKeys<UpgradeItemType>("lbl_{0}"),
        .. CreateKeys<StatsUpgradeType>("stat_{0}"),
        .. CreateKeys<ResourceType>("resName_{0}"),
        .. CreateKeys<CustomizeItemType>("lbl_kind_{0}"),
        .. CreateKeys<World>("mapName_{0}"),
        .. CreateKeys("lbl_language_{0}", LangType.None),
        .. CreateKeys<TooltipCondition>("lbl_tooltip_{0}"),
    ];

    /// <summary>Returns a text key for each value of an enum.</summary>
    /// <param name="format">Format string for the keys. {0} is replaced with the name of the enum value.</param>
    /// <param name="excluded">Enum values that have no text.</param>
    private static IEnumerable<string> CreateKeys<T>(string format, params T[] excluded) where T : struct, Enum =>
        Enum.GetValues<T>().Except(excluded).Select(name => string.Format(format, name));
}
