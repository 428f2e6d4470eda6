using Kelthorn.Profile;

namespace Kelthorn.Gallery.Flags;

/// <summary>Where flags to look at come from.</summary>
internal interface IFlagLoader
{
    /// <param name="offset">How many were loaded before.</param>
    void LoadAllFlags(int offset, int count, IReadOnlyList<FieldFilterConditions> conditions, Action<AllFlagsDataServerDto> onSuccess, Action<string> onError);

    /// <summary>Of players between two levels; of anybody if both are -1.</summary>
    void LoadRandomFlag(int minLevel, int maxLevel, Action<FlagData?> onSuccess, Action<string> onError);
}

/// <summary>Keeps what was decided about them.</summary>
internal interface IFlagSaver
{
    void SaveFlag(FlagData flag, Action onSuccess, Action<string> onError);
}
