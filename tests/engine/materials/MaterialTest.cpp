/*
 * Checks that a material offers the values its shader declares, and that a copy can change its
 * colour and shader without touching the original.
 */
#include "engine/materials/Material.h"
#include "support/ProgramTest.h"

namespace engine {
namespace {

class MaterialTest : public ProgramTest {};

TEST_F(MaterialTest, KnowsTheValuesOfItsShader) {
    Material& material = Material::New("Lit", "Wood");
    EXPECT_EQ(material.GetColor("_Color"), Color::White);
    material.SetColor("_Color", Color::Red);
    EXPECT_EQ(material.GetColor("_Color"), Color::Red);
    // A value the shader lacks is dropped without an error and reads as 0, so a misspelt name
    // shows only through Has.
    material.SetFloat("_NoSuchValue", 1);
    EXPECT_EQ(material.GetFloat("_NoSuchValue"), 0);
    EXPECT_FALSE(material.Has("_NoSuchValue"));
}

TEST_F(MaterialTest, CopiesAreIndependent) {
    Material& material = Material::New("Lit", "Wood");
    material.SetMainTexture(&Texture::New(1, 1));
    Material& copy = material.Copy();
    copy.SetColor("_Color", Color::Red);
    // The new shader makes only the copy transparent. The texture is shared by both, while each
    // material has its own identifier.
    copy.SetShader("Canvas");
    EXPECT_EQ(copy.Name(), "Wood");
    EXPECT_EQ(copy.MainTexture(), material.MainTexture());
    EXPECT_TRUE(copy.IsTransparent());
    EXPECT_FALSE(material.IsTransparent());
    EXPECT_EQ(material.GetColor("_Color"), Color::White);
    EXPECT_NE(copy.Id(), material.Id());
}

TEST_F(MaterialTest, AnUnknownShaderCountsAsLit) { EXPECT_EQ(Material::New("NoSuchShader").ShaderName(), "Lit"); }

}  // namespace
}  // namespace engine
