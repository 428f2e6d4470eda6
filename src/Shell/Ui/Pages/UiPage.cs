using System.Collections;
using Kelthorn.Engine;

namespace Tamsel.UI;

/// <summary>A panel that the whole game knows by a name.</summary>
public sealed class UiPage
{
    private readonly UiController controller;
    private Routine? following;

    internal UiPage(UiController controller, string name, UiPanel panel, bool isPopup) =>
        (this.controller, Name, Panel, IsPopup) = (controller, name, panel, isPopup);

    public string Name { get; }

    /// <summary>Lies over the screens instead of being one.</summary>
    public bool IsPopup { get; }

    public UiPanel Panel { get; }

    /// <summary>Null for popups.</summary>
    public IUiScreen? Screen => Panel.Object.Get<IUiScreen>();

    /// <summary>Follows the panel one frame later.</summary>
    public bool IsOpen { get; private set; }

    internal void Open()
    {
        if (IsPopup && !Panel.IsShown) Panel.Transform.BringToFront();
        Follow(open: true);
        Panel.Show();
    }

    internal void Close()
    {
        Follow(open: false);
        Panel.Hide();
    }

    internal void CloseImmediately()
    {
        Follow(open: false);
        Panel.HideIm();
    }

    /// <summary>On the controller, because the panel's own routines end when it is switched off.</summary>
    private void Follow(bool open)
    {
        following?.Stop();
        following = controller.StartRoutine(Wait());

        IEnumerator Wait()
        {
            while (Panel.IsShown != open) yield return null;
            Panel.SetInteractable(open);
            IsOpen = open;
        }
    }
}
