using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Gallery.Flags;

/// <summary>Loads the sample flags included with the game. They are read-only here, but can be edited in their content file.</summary>
internal sealed class ConfigFlagProvider : IFlagLoader
{
    public void LoadAllFlags(
        int offset, int count, IReadOnlyList<FieldFilterConditions> conditions, Action<AllFlagsDataServerDto> onSuccess, Action<string> onError)
    {
        var fitting = ConfigProvider.GetSampleFlagData().flags.FindAll(flag => FieldFilterConditions.MatchesAll(conditions, flag));
        onSuccess(new() { count = fitting.Count, flags = [.. fitting.Skip(offset).Take(count)] });
    }

    public void LoadRandomFlag(int minLevel, int maxLevel, Action<FlagData?> onSuccess, Action<string> onError) =>
        onSuccess(ConfigProvider.GetSampleFlagData().GetRandom(minLevel, maxLevel));
}
