function OnInit()
	put(self, "cloth", play(self, "Knight_Cloth", "Bip01 Spine1"))
end

-- The light around the knight's feet only appears if the player wears both the helmet and the armour.
function OnMatchStart()
	if get(self, "hat") then
		put(self, "ground", play(self, "Knight_Ground"))
	end
end

function OnRelease()
	put(self, "cloth", nil)
	put(self, "ground", nil)
end
