using Kelthorn.Profile;

namespace Kelthorn.Gallery.Flags;

/// <summary>A source of players' flags for moderation.</summary>
internal interface IFlagLoader
{
    /// <summary>Loads a range of the flags that meet the given conditions.</summary>
    /// <param name="offset">Number of flags to skip.</param>
    /// <param name="count">Maximum number of flags to load.</param>
    /// <param name="conditions">Conditions that the flags must meet.</param>
    /// <param name="onSuccess">Called with the flags and the total number of flags that meet the conditions.</param>
    /// <param name="onError">Called with an error message.</param>
    void LoadAllFlags(
        int offset, int count, IReadOnlyList<FieldFilterConditions> conditions, Action<AllFlagsDataServerDto> onSuccess, Action<string> onError);

    /// <summary>Loads a random flag of a player within a level range. Pass -1 for both levels to include all players.</summary>
    /// <param name="minLevel">Minimum level.</param>
    /// <param name="maxLevel">Maximum level.</param>
    /// <param name="onSuccess">Called with the flag, or with null if there is none.</param>
    /// <param name="onError">Called with an error message.</param>
    void LoadRandomFlag(int minLevel, int maxLevel, Action<FlagData?> onSuccess, Action<string> onError);
}

/// <summary>Saves a moderator's changes to players' flags.</summary>
internal interface IFlagSaver
{
    void SaveFlag(FlagData flag, Action onSuccess, Action<string> onError);
}
