using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Will show the popups that lie over everything; so far it only tells who wanted one.</summary>
public sealed class OverlayPopupController : MonoSingleton<OverlayPopupController>
{
    public static event Action<OverlayPopupType>? PopupShown;

    public void ShowPopup(OverlayPopupType type, params object[] _) => PopupShown.Raise(type);

    public void HideCurrentPopup() { }

    protected override void Dispose() { }
}
