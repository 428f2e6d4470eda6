using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Will remind the player of gifts; so far it is silent.</summary>
public sealed class NotificationsManager : StrictSingleton<NotificationsManager>, IInitializableSystem
{
    public string SystemName => "NotificationsManager";

    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;

    protected override void OnInit() => Object.Keep();
}
