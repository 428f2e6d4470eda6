using Kelthorn.Engine;
using Kelthorn.Profile;

namespace Kelthorn.Tests;

public class StartPageTest
{
    [Test]
    public void KeysReachEverySwitch()
    {
        using var game = new StartedGame();
        var events = EventSystem.Current;
        Press(KeyCode.Down);
        Assert.That(events.Selected!.Get<Toggle>(), Is.Not.Null);
        bool wasOn = events.Selected!.Get<Toggle>()!.IsOn;
        Press(KeyCode.Enter);
        Assert.That(events.Selected!.Get<Toggle>()!.IsOn, Is.Not.EqualTo(wasOn));

        var language = ProfileManager.Profile.Lang;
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
