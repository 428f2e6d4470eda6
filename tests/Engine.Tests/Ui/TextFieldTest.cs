namespace Kelthorn.Engine.Tests;

public sealed class TextFieldTest
{
    private UiStage ui = null!;
    private TextField field = null!;

    [SetUp]
    public void SetUp()
    {
        ui = new UiStage();
        field = TextField.Create(ui.AddBox("frame", 960, 540, 400, 72), new TextStyle());
    }

    [TearDown]
    public void TearDown() => ui.Dispose();

    [Test]
    public void AClickStartsEditingAndEnterEndsIt()
    {
        List<string> submitted = [];
        field.Submitted += submitted.Add;
        ui.Type("lost");
        Assert.That((field.Text, ui.Stage.Platform.IsTextInputActive), Is.EqualTo(("", false)));
        ui.Click(960, 540);
        Assert.That(ui.Stage.Platform.IsTextInputActive);

        ui.Type("Mar");
        ui.Type("row");
        ui.PressKeys(KeyCode.Enter);
        ui.Type("lost");
        Assert.That((field.Text, ui.Stage.Platform.IsTextInputActive), Is.EqualTo(("Marrow", false)));
        Assert.That(submitted, Is.EqualTo(new[] { "Marrow" }));

        field.StartEditing();
        ui.Type("X");
        ui.PressKeys(KeyCode.Escape);
        Assert.That((field.Text, field.IsSelected), Is.EqualTo(("Marrow", false)));
    }

    /// <summary>Covers the case where the player is still holding the Enter key that opened the page with the text field.</summary>
    [Test]
    public void HoldingEnterSubmitsNothing()
    {
        int submitted = 0;
        field.Submitted += _ => submitted++;
        ui.Time.Frame(0.016, new InputEvent.Key(KeyCode.Enter, true));
        field.StartEditing();
        for (int i = 0; i < 3; i++) ui.Time.Frame(0.016, new InputEvent.Key(KeyCode.Enter, true, Repeated: true));
        Assert.That((submitted, field.IsSelected), Is.EqualTo((0, true)));
        ui.Time.Frame(0.016, new InputEvent.Key(KeyCode.Enter, false));
        ui.PressKeys(KeyCode.Enter);
        Assert.That((submitted, field.IsSelected), Is.EqualTo((1, false)));
    }

    [TestCase(new[] { KeyCode.Backspace }, "one tw")]
    [TestCase(new[] { KeyCode.LeftControl, KeyCode.Backspace }, "one ")]
    [TestCase(new[] { KeyCode.Home, KeyCode.Delete }, "ne two")]
    [TestCase(new[] { KeyCode.Left, KeyCode.Left, KeyCode.Backspace }, "one wo")]
    [TestCase(new[] { KeyCode.LeftShift, KeyCode.Home, KeyCode.Delete }, "")]
    [TestCase(new[] { KeyCode.LeftShift, KeyCode.Left, KeyCode.Left, KeyCode.Backspace }, "one t")]
    [TestCase(new[] { KeyCode.RightControl, KeyCode.A, KeyCode.X, KeyCode.V, KeyCode.V }, "one twoone two")]
    [TestCase(new[] { KeyCode.LeftControl, KeyCode.A, KeyCode.LeftAlt, KeyCode.X }, "one two")]
    public void KeysEditTheText(KeyCode[] keys, string result)
    {
        field.Text = "one two";
        field.Select();
        ui.PressKeys(keys);
        Assert.That(field.Text, Is.EqualTo(result));
    }

    [Test]
    public void KeyCombinationsWorkWithinOneFrame()
    {
        field.Text = "one two";
        field.Select();
        ui.Time.Frame(
            0.1,
            new InputEvent.Key(KeyCode.LeftShift, true),
            new InputEvent.Key(KeyCode.Left, true),
            new InputEvent.Key(KeyCode.Left, false),
            new InputEvent.Key(KeyCode.LeftShift, false),
            new InputEvent.Key(KeyCode.Backspace, true),
            new InputEvent.Key(KeyCode.Backspace, false));
        Assert.That((field.Text, field.SelectedText), Is.EqualTo(("one tw", "")));

        field.SetSelection(0, 3);
        ui.Time.Frame(
            0.1,
            new InputEvent.Key(KeyCode.LeftControl, true),
            new InputEvent.Key(KeyCode.X, true),
            new InputEvent.Key(KeyCode.LeftControl, false),
            new InputEvent.Key(KeyCode.X, false));
        Assert.That((field.Text, ui.Stage.Platform.Clipboard), Is.EqualTo((" tw", "one")));

        ui.Time.Frame(
            0.1,
            new InputEvent.Key(KeyCode.LeftControl, true),
            new InputEvent.Key(KeyCode.LeftAlt, true),
            new InputEvent.Key(KeyCode.A, true),
            new InputEvent.Text("ą"),
            new InputEvent.Key(KeyCode.A, false),
            new InputEvent.Key(KeyCode.LeftAlt, false),
            new InputEvent.Key(KeyCode.LeftControl, false));
        Assert.That(field.Text, Is.EqualTo("ą tw"));
    }

    [Test]
    public void CharactersWithSeveralCodePointsAreDeletedAsAWhole()
    {
        field.Select();
        ui.Type("a👩‍🚀e\u0301");
        ui.PressKeys(KeyCode.Left);
        ui.PressKeys(KeyCode.Backspace);
        Assert.That(field.Text, Is.EqualTo("ae\u0301"));

        field.Text = "नाम हिन्दी";
        ui.PressKeys(KeyCode.LeftControl, KeyCode.Backspace);
        Assert.That(field.Text, Is.EqualTo("नाम "));
    }

    [TestCase("x", "0123", true)]
    [TestCase("45x67", "4567", true)]
    [TestCase(" 45 67 ", "4567", false)]
    public void RejectedInputIsReportedAndLeftOut(string input, string result, bool isReported)
    {
        (field.Text, field.Accepts) = ("0123", static (_, _, character) => char.IsAsciiDigit(character));
        bool wasReported = false;
        field.InputRejected += () => wasReported = true;
        field.SetSelection(0, 4);
        field.Insert(input);
        Assert.That((field.Text, wasReported), Is.EqualTo((result, isReported)));
    }

    [Test]
    public void PastedTextIsFilteredAndCutAtTheMaxLength()
    {
        (field.MaxLength, field.Accepts) = (5, (_, _, c) => char.IsLetter(c));
        field.Select();
        ui.Stage.Platform.Clipboard = "a-b\ncd1efg";
        ui.PressKeys(KeyCode.LeftControl, KeyCode.V);
        Assert.That(field.Text, Is.EqualTo("abcde"));
    }

    [Test]
    public void TheMouseSelectsText()
    {
        field.Text = "one two";
        float GetCaretX(int index) => 960 - 180 + field.Label.Layout.GetCaret(index).Left + 1;
        ui.Drag(new(GetCaretX(1), 540), new(GetCaretX(5), 540));
        Assert.That(field.SelectedText, Is.EqualTo("ne t"));

        ui.Time.Run(1);
        ui.Click(GetCaretX(4), 540);
        ui.Click(GetCaretX(4), 540);
        Assert.That(field.SelectedText, Is.EqualTo("two"));
        ui.Type("2");
        Assert.That(field.Text, Is.EqualTo("one 2"));

        ui.Time.Run(1);
        ui.Click(GetCaretX(1), 540);
        ui.Drag(new(GetCaretX(1), 540), new(GetCaretX(1) + 8, 541)); // the mouse moves slightly during the second click
        Assert.That(field.SelectedText, Is.EqualTo("one"));
    }

    [Test]
    public void TheCaretOfALongTextStaysVisible()
    {
        field.Select();
        ui.Type(new string('w', 100));
        var text = field.Label;
        float caretX = text.Layout.GetCaret(field.Caret).Left + text.Rect.AnchoredPosition.X;
        Assert.That(caretX, Is.InRange(300, 360));
        ui.PressKeys(KeyCode.Home);
        Assert.That(text.Rect.AnchoredPosition.X, Is.Zero);
    }

    [Test]
    public void DeactivatingAFieldEndsEditing()
    {
        field.Select();
        field.Object.SetActive(false);
        Assert.That(ui.Stage.Platform.IsTextInputActive, Is.False);
        ui.Time.Frame();
        field.Object.SetActive(true);
        ui.Type("x");
        Assert.That(field.Text, Is.Empty);
    }
}
