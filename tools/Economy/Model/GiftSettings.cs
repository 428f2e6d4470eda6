namespace Kelthorn.Tools.Economy.Model;

// Contents of a gift's settings file. The simulated players open gifts with exactly these settings.

internal sealed record GiftSettings(
    bool _RandomFunctionWriteInLog,
    string _Sprite,
    string _NameLabel,
    int _CardsNumber,
    int _BaseResourceNumber,
    float _Timer,
    Dictionary<RarityType, GiftSettingData> _RaritySetting,
    int _StackSize,
    Dictionary<RarityType, int> StackResourceValues,
    int[] _ArenaCardBonus,
    CoinsValueBonus[] _ArenaCoinsBonus,
    int[] _ArenaResourceBonus,
    Dictionary<RarityType, Range> MinMaxCountResource,
    Dictionary<RarityType, int> _CountCardADS,
    Dictionary<RarityType, int> _NumbeResourcesCardADS);

internal sealed record GiftSettingData(
    float Chance,
    int GuaranteedRarityCard,
    float[] repeatSettings,
    int ResourceCard,
    Range MinMax,
    Dictionary<ResourceType, ResourceControlledSetting> ControlledResource);

internal sealed record CoinsValueBonus(int[] ExtraCoins);

internal sealed record Range(int Min, int Max);

/// <summary>An extra reward in a gift or chest, with its own drop chance.</summary>
internal sealed record ResourceControlledSetting(int Value, bool isGuaranteed, float Chance, bool isPityTimer);

/// <summary>Rules for a pity timer, which raises the chance of a rarity the longer it hasn't dropped.</summary>
/// <param name="Min">
/// Minimum for the timer's random target. The target is the number of openings after which the chance reaches its maximum.
/// </param>
/// <param name="Max">Upper limit for the target, exclusive unless it equals <paramref name="Min"/>.</param>
/// <param name="Progress">Chance bonuses, in percentage points, indexed by the number of openings without the rarity.</param>
internal sealed record PityData(int Min, int Max, float[] Progress);
