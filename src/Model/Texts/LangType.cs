namespace Kelthorn.Texts;

/// <summary>
/// The game's languages. The file name of each text table ends with one of these names. A new language also needs an entry in
/// <see cref="Localization"/>. Profiles store the numbers, so never change them.
/// </summary>
public enum LangType
{
    En = 0,
    Ru = 1,
    Fr = 2,
    De = 3,
    It = 4,
    Pl = 5,
    /// <summary>Brazilian Portuguese.</summary>
    Br = 6,
    Pt = 7,
    Es = 8,
    Tr = 9,
    Zh = 10,
    Ja = 11,
    Ko = 12,
    /// <summary>Belarusian.</summary>
    By = 13,
    Uk = 14,
    Hi = 15,
    None = 10000,
}
