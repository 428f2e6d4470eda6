using Kelthorn.Engine;

namespace Morvek.Common.Tests;

public sealed class SingletonTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp() => stage = new HeadlessStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    private sealed class Single : SingleBehaviour<Single>
    {
        public Action InConstruct { get; set; } = () => { };
        public int Constructed { get; private set; }
        public int CleanedUp { get; private set; }

        protected override void Construct()
        {
            InConstruct();
            Constructed++;
        }

        protected override void CleanUp() => CleanedUp++;
    }

    private sealed class Asker : Component
    {
        protected override void OnCreated() => _ = Single.I;
    }

    [Test]
    public void WhoeverComesFirstRegistersTheSceneSingletonOnce()
    {
        Assert.That(() => Single.I, Throws.InvalidOperationException.With.Message.EqualTo("There is no any instance of Single."));
        var single = Templates.Build(() =>
        {
            var root = new SceneObject("root");
            root.Add<Asker>();
            return root.Add<Single>();
        });
        Assert.That((Single.I, single.Constructed), Is.EqualTo((single, 1)));

        stage.Add<Single>().Object.DestroyNow();
        Assert.That(Single.I, Is.SameAs(single), "further instances are ignored");

        single.Dispose();
        Assert.That((Single.Exists, single.CleanedUp), Is.EqualTo((false, 1)));
        stage.Frame();
        Assert.That(single.CleanedUp, Is.EqualTo(1));
    }

    [Test]
    public void AnErrorInConstructDoesNotBlockTheClass()
    {
        stage.AllowsFaults = true;
        bool fails = true;
        var single = stage.Add<Single>(it => it.InConstruct = () => { if (fails) _ = Single.I; });
        Assert.That(stage.Errors.Single(), Does.Contain("The instance of Single is being configured. Avoid recursive calls."));
        fails = false;
        Assert.That(Single.I, Is.SameAs(single));
    }

    private sealed class Lazy : MonoSingleton<Lazy>
    {
        protected override void Dispose() { }
    }

    private sealed class Manager : StrictSingleton<Manager>
    {
        protected override void OnInit() => Object.Keep();
    }

    private sealed class Data : ScriptableSingleton<Data>;

    [Test]
    public void SingletonsLiveAsLongAsTheirSceneOrStage()
    {
        stage.Stage.Scenes.Register("Next", () => { });
        var (lazy, data) = (Lazy.I, Data.I);
        Manager.InitInstanceFromPrefab(() => new SceneObject().Add<Manager>());
        var manager = Manager.Instance;
        Manager.InitInstanceFromEmptyGameObject();

        stage.Stage.Scenes.Load("Next");
        stage.Frame();
        Assert.That((Manager.Instance, manager.Name, Data.I), Is.EqualTo((manager, "[Manager]", data)));
        Assert.That(Lazy.Exists, Is.False);
        Assert.That(Lazy.I, Is.Not.SameAs(lazy));

        stage.Dispose();
        stage = new HeadlessStage();
        Assert.That((Lazy.Exists, Data.Exists, Manager.Exists), Is.EqualTo((false, false, false)));
    }
}
