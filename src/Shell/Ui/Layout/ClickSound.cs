using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Lets the button or switch on the same object be heard.</summary>
public sealed class ClickSound : Script
{
    /// <summary>For what is no button and yet answers.</summary>
    public static void Play() => SoundManager.PlaySound("ButtonClick");

    protected override void OnCreated()
    {
        if (Object.Get<Button>() is { } button) button.Clicked += Play;
    }

    /// <summary>After whoever has built it: the switch for sounds has to be on before it is heard.</summary>
    protected override void OnStarted()
    {
        if (Object.Get<Toggle>() is { } toggle) toggle.ValueChanged += static _ => Play();
    }
}
