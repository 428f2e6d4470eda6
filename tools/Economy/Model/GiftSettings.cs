namespace Kelthorn.Tools.Economy.Model;

// A gift as its settings file holds it. The simulated players open the very same ones.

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

/// <summary>Something that a gift or chest may hold beside its cards.</summary>
internal sealed record ResourceControlledSetting(int Value, bool isGuaranteed, float Chance, bool isPityTimer);

/// <summary>Openings until a rarity is due, and what each one in vain adds to its chance, in hundredths.</summary>
internal sealed record PityData(int Min, int Max, float[] Progress);
