using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Plays a sound when the player clicks the button or toggle on the same object.</summary>
public sealed class ClickSound : Script
{
    /// <summary>Plays the click sound. Only needed for elements that are neither buttons nor toggles.</summary>
    public static void Play() => SoundManager.PlaySound("ButtonClick");

    protected override void OnCreated()
    {
        if (Object.Get<Button>() is { } button) button.Clicked += Play;
    }

    /// <summary>
    /// Adds the click sound to a toggle. This happens later than for buttons, so that the toggle's other handlers run first. Otherwise, the
    /// toggle that turns sounds on would itself be silent.
    /// </summary>
    protected override void OnStarted()
    {
        if (Object.Get<Toggle>() is { } toggle) toggle.ValueChanged += static _ => Play();
    }
}
