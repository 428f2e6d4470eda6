namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// All patches (sound effects and instruments) and materials defined in the sound files.
/// <para>"Name x4 loud -10 room box .1: layer | layer" defines a patch. Indented lines below it add more layers.</para>
/// <para>Patches with the same name are versions of the same sound.</para>
/// <para>"material name = ratio:gain:ring ..." defines how a struck object rings.</para>
/// </summary>
internal sealed class SoundBook
{
    private readonly Dictionary<string, List<Patch>> patches = [];
    private readonly Dictionary<string, Partial[]> materials = [];

    /// <summary>Names of all patches: effects, instruments and building blocks of other sounds.</summary>
    public IReadOnlyCollection<string> Names => patches.Keys;

    /// <summary>Names of the sound effects that the game can play. They start with a capital letter or contain an underscore.</summary>
    public IEnumerable<string> Effects => patches.Keys.Where(n => char.IsUpper(n[0]) || n.Contains('_'));

    /// <summary>All patches with the given name. An instrument has one, and an effect can have several.</summary>
    public IReadOnlyList<Patch> this[string name] => patches[name];

    /// <summary>
    /// Loads all .sounds files in a folder. Throws a <see cref="FormatException"/> with the file name and line number if there is a
    /// mistake.
    /// </summary>
    public static SoundBook Load(string folder)
    {
        var book = new SoundBook();
        foreach (var file in Directory.GetFiles(folder, "*.sounds").Order(StringComparer.Ordinal))
        {
            book.Read(Path.GetFileName(file), File.ReadAllText(file));
        }
        book.Check();
        return book;
    }

    public bool Has(string name) => patches.ContainsKey(name);

    /// <summary>Returns the number of versions of a sound, added up over all patches with this name.</summary>
    public int GetVersionCount(string name) => patches[name].Sum(p => p.VersionCount);

    /// <summary>Returns the patch that defines the given version of a sound. Version numbers start at 1.</summary>
    public Patch GetPatch(string name, int version) => patches[name].SelectMany(p => Enumerable.Repeat(p, p.VersionCount)).ElementAt(version - 1);

    public Partial[] GetMaterial(string name) => materials[name];

    /// <summary>Parses a sound file and adds its patches and materials.</summary>
    /// <param name="file">File name for error messages.</param>
    /// <param name="text">Content of the file.</param>
    public void Read(string file, string text)
    {
        Patch? patch = null;
        foreach (var line in BookLine.Read(file, text)) line.Parse(words => ReadLine(line, words, ref patch));
    }

    /// <summary>
    /// Checks that all patches and materials used by layers exist, and that no patch uses itself. This reveals mistakes at startup rather
    /// than during a battle.
    /// </summary>
    public void Check()
    {
        var checkedPatches = new HashSet<Patch>();
        foreach (var patch in patches.Values.SelectMany(p => p)) Check(patch, checkedPatches, []);
    }

    private void ReadLine(BookLine line, WordReader words, ref Patch? patch)
    {
        if (words.NextWord == "material")
        {
            ReadMaterial(words);
            return;
        }

        string layers = line.Text;
        if (!line.IsIndented)
        {
            int colon = layers.IndexOf(':');
            if (colon < 0) throw new FormatException("a ':' is missing after the name and settings of the sound");
            patch = AddPatch(new(layers[..colon]));
            layers = layers[(colon + 1)..];
        }

        if (patch == null) throw new FormatException("these layers belong to no sound");
        foreach (var layer in layers.Split('|').Where(l => !string.IsNullOrWhiteSpace(l))) patch.Layers.Add(new(line, layer));
    }

    private Patch AddPatch(WordReader head)
    {
        var patch = new Patch(head.ReadWord());
        patch.ReadHeader(head);
        if (!patches.TryGetValue(patch.Name, out var versions)) patches[patch.Name] = versions = [];
        versions.Add(patch);
        return patch;
    }

    private void ReadMaterial(WordReader words)
    {
        words.Expect("material");
        string name = words.ReadWord();
        words.Expect("=");
        List<Partial> partials = [];
        while (!words.IsAtEnd) partials.Add(Partial.Read(words.ReadWord()));
        materials[name] = [.. partials];
    }

    /// <summary>Checks a patch and all patches that it uses.</summary>
    /// <param name="patch">The patch to check.</param>
    /// <param name="checkedPatches">Patches that have already been checked. This method adds to them.</param>
    /// <param name="usingPatches">
    /// Patches that use this one, directly or indirectly. If this patch used any of them, playing it would never end.
    /// </param>
    private void Check(Patch patch, HashSet<Patch> checkedPatches, HashSet<Patch> usingPatches)
    {
        if (checkedPatches.Contains(patch)) return;

        usingPatches.Add(patch);
        foreach (var layer in patch.Layers)
        {
            if (layer.SourceKind == "body" && !materials.ContainsKey(layer.SourceArgument))
            {
                throw layer.Line.CreateError($"no material is called '{layer.SourceArgument}'");
            }
            if (layer.SourceKind != "use") continue;

            if (!patches.TryGetValue(layer.SourceArgument, out var used))
            {
                throw layer.Line.CreateError($"no sound or instrument is called '{layer.SourceArgument}'");
            }
            if (used.Any(usingPatches.Contains)) throw layer.Line.CreateError($"'{layer.SourceArgument}' uses itself");
            foreach (var version in used) Check(version, checkedPatches, usingPatches);
        }

        usingPatches.Remove(patch);
        checkedPatches.Add(patch);
    }
}
