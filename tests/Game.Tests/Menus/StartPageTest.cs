/*
 * Checks with the keyboard alone that the music and language settings can be changed in the
 * settings popup, after it was closed and opened again.
 */
using Kelthorn.Engine;
using Kelthorn.Profile;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class StartPageTest
{
    [Test]
    public void KeysReachEverySetting()
    {
        using var game = new StartedGame();
        var events = EventSystem.Current;
        Press(KeyCode.Up);
        UiController.Open("SettingsPopup");
        game.Stage.Run(0.5);
        UiController.Close("SettingsPopup");
        game.Stage.Run(0.5);
        UiController.Open("SettingsPopup");
        game.Stage.Run(0.5);
        // The reopened popup must have selected the music toggle by itself.
        var music = events.Selected!.Get<Toggle>()!;
        bool wasOn = music.IsOn;
        Press(KeyCode.Enter);
        Assert.That(music.IsOn, Is.Not.EqualTo(wasOn));

        var language = ProfileManager.Profile.Lang;
        // The language control is three steps below the music toggle, so a setting added between
        // them changes this count.
        for (int i = 0; i < 3; i++) Press(KeyCode.Down);
        Press(KeyCode.Enter);
        Assert.That(ProfileManager.Profile.Lang, Is.Not.EqualTo(language));

        void Press(KeyCode key)
        {
            game.Stage.Run(0.1, new InputEvent.Key(key, true));
            game.Stage.Run(0.3, new InputEvent.Key(key, false));
        }
    }
}
