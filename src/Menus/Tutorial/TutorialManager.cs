using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Tutorial;

/// <summary>Will lead new players through their first steps; so far it leads them to the menus.</summary>
public sealed class TutorialManager : MonoSingleton<TutorialManager>
{
    public void Init() => Object.Keep();

    public void RunCurrentStep() => SceneLoader.LoadScene(SceneId.Start);

    public void AbortCurrentStep() { }

    protected override void Dispose() { }
}
