using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Lets the button or switch on the same object be heard.</summary>
public sealed class ClickSound : Script
{
    public string SoundName { get; init; } = "ButtonClick";

    protected override void OnCreated()
    {
        if (Object.Get<Button>() is { } button) button.Clicked += Play;
        if (Object.Get<Toggle>() is { } toggle) toggle.ValueChanged += _ => Play();
    }

    private void Play() => SoundManager.PlaySound(SoundName);
}
