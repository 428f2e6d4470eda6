using System.Collections;
using Kelthorn.Engine;

namespace Tamsel.UI;

/// <summary>A screen or popup that is registered with a <see cref="UiController"/> under a unique name.</summary>
public sealed class UiPage
{
    private readonly UiController controller;
    private Routine? trackingRoutine;

    internal UiPage(UiController controller, string name, UiPanel panel, bool isPopup) =>
        (this.controller, Name, Panel, IsPopup) = (controller, name, panel, isPopup);

    public string Name { get; }

    /// <summary>Whether the page is a popup, which appears in front of the screens.</summary>
    public bool IsPopup { get; }

    public UiPanel Panel { get; }

    /// <summary>The script that shows and hides the screen, or null for popups.</summary>
    public IUiScreen? Screen => Panel.Object.Get<IUiScreen>();

    /// <summary>
    /// Whether the page has been opened with <see cref="Open"/> and not closed since. Updated one frame after the page is opened or closed.
    /// </summary>
    public bool IsOpen { get; private set; }

    internal void Open()
    {
        if (IsPopup && !Panel.IsShown) Panel.Transform.BringToFront();
        TrackPanel(open: true);
        Panel.Show();
    }

    internal void Close()
    {
        TrackPanel(open: false);
        Panel.Hide();
    }

    internal void CloseImmediately()
    {
        TrackPanel(open: false);
        Panel.HideIm();
    }

    /// <summary>
    /// Waits until the panel is shown or hidden, and then updates <see cref="IsOpen"/> and whether the panel receives pointer input. Runs
    /// on the controller, because the panel's own routines end when its object is deactivated.
    /// </summary>
    private void TrackPanel(bool open)
    {
        trackingRoutine?.Stop();
        trackingRoutine = controller.StartRoutine(Wait());

        IEnumerator Wait()
        {
            while (Panel.IsShown != open) yield return null;
            Panel.SetInteractable(open);
            IsOpen = open;
        }
    }
}
