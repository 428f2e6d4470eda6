using Kelthorn.Profile;

namespace Kelthorn.Gallery.Flags;

/// <summary>Players' flags on the server that client.json names.</summary>
internal sealed class ServerFlagProvider : IFlagLoader, IFlagSaver
{
    private const string Closed = "The server that client.json names has not let us in.";

    public void LoadAllFlags(int offset, int count, IReadOnlyList<FieldFilterConditions> conditions, Action<AllFlagsDataServerDto> onSuccess, Action<string> onError)
    {
        if (IsOpen(onError)) FlagServerService.LoadAllFlagsData(offset, count, SortOrder.ASCENDING, "updated", conditions, answer => onSuccess(answer ?? new()), onError);
    }

    public void LoadRandomFlag(int minLevel, int maxLevel, Action<FlagData?> onSuccess, Action<string> onError)
    {
        if (IsOpen(onError)) FlagServerService.LoadRandomFlagData(minLevel, maxLevel, answer => onSuccess(answer?.GetFlagData()), onError);
    }

    public void SaveFlag(FlagData flag, Action onSuccess, Action<string> onError)
    {
        if (IsOpen(onError)) FlagServerService.SaveFlagData(flag, _ => onSuccess(), onError);
    }

    private static bool IsOpen(Action<string> onError)
    {
        if (!ClientAuthenticationService.IsAuthorized) onError(Closed);
        return ClientAuthenticationService.IsAuthorized;
    }
}
