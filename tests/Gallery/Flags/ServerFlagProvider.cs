using Kelthorn.Profile;

namespace Kelthorn.Gallery.Flags;

/// <summary>Loads and saves players' flags on the flag server configured in client.json.</summary>
internal sealed class ServerFlagProvider : IFlagLoader, IFlagSaver
{
    private const string NotSignedInError = "Not signed in to the flag server that is set in client.json.";

    public void LoadAllFlags(
        int offset, int count, IReadOnlyList<FieldFilterConditions> conditions, Action<AllFlagsDataServerDto> onSuccess, Action<string> onError)
    {
        if (!CheckSignedIn(onError)) return;
        FlagServerService.LoadAllFlagsData(
            offset, count, SortOrder.ASCENDING, "updated", conditions, answer => onSuccess(answer ?? new()), onError);
    }

    public void LoadRandomFlag(int minLevel, int maxLevel, Action<FlagData?> onSuccess, Action<string> onError)
    {
        if (!CheckSignedIn(onError)) return;
        FlagServerService.LoadRandomFlagData(minLevel, maxLevel, answer => onSuccess(answer?.GetFlagData()), onError);
    }

    public void SaveFlag(FlagData flag, Action onSuccess, Action<string> onError)
    {
        if (CheckSignedIn(onError)) FlagServerService.SaveFlagData(flag, _ => onSuccess(), onError);
    }

    /// <summary>Returns whether the game is signed in to the flag server, and reports an error if it isn't.</summary>
    private static bool CheckSignedIn(Action<string> onError)
    {
        if (!ClientAuthenticationService.IsAuthorized) onError(NotSignedInError);
        return ClientAuthenticationService.IsAuthorized;
    }
}
